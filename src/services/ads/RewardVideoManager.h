#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "economy/rewards/IReward.h"
#include "foundation/config/IPrerequisite.h"
#include "foundation/managers/FeatureManager.h"

/// The offer to watch a video.
struct RewardVideoConfig {
  std::string name;
  Prerequisites prereqs;  ///< each view counts towards the session and interval counters among them
  Rewards rewards;

  BOOST_DESCRIBE_CLASS(RewardVideoConfig, (), (name, prereqs, rewards), (), ())
};

struct RewardVideosConfig {
  Prerequisites prereqs;
  std::vector<std::shared_ptr<RewardVideoConfig>> rewardVideos;

  BOOST_DESCRIBE_CLASS(RewardVideosConfig, (), (prereqs, rewardVideos), (), ())
};

/// Videos that pay, asked for by the name of their offer; one at a time.
class RewardVideoManager : public FeatureManager<RewardVideoManager, RewardVideosConfig> {
 public:
  using CompleteCallback = std::function<void(const std::string& rewardVideoName, bool success)>;

  static constexpr const char* GLOBAL_REWARD_VIDEO_SEEN_KEY =
      "AnyRewardVideoSeen";  ///< a timer of the player

  static constexpr const char* DECLINED_PREFIX = "RewardVideoDeclined_";

  void OnCreate() override;

  bool CanDisplayRewardVideo(const std::string& rewardVideoName) const;
  /// False when it is refused. Else the callback, if any, hears on a later frame how it ended, after the
  /// offer's rewards were given. A video that was watched may still be open then: the callback pays at once,
  /// and leaves what takes time until later. It is called once more when a video that had been given up comes
  /// after all and is watched, or when the reward comes late: the player may have gone on by then, and is to
  /// be paid all the same.
  bool TryDisplayRewardVideo(const std::string& rewardVideoName, CompleteCallback completeCallback = {});

  /// Quill asks whether the player would like to watch it, and says so if there is none after all. For
  /// conditions, the player's timer DECLINED_PREFIX + name tells when an offer was last not accepted.
  void OfferRewardVideo(const std::string& rewardVideoName, const std::string& message);
  static void DisplayNoAdsAlert();

  std::shared_ptr<RewardVideoConfig> GetRewardVideoConfig(const std::string& rewardVideoName) const;
  std::string LocalizeRewardVideoRewardAmount(const std::string& rewardVideoName) const;  ///< of its first

  BOOST_DESCRIBE_CLASS(RewardVideoManager, (FeatureManager), (), (), ())

 private:
  struct Request {
    std::shared_ptr<RewardVideoConfig> rewardVideo;
    CompleteCallback completeCallback;
  };

  void ReadConfig() override;

  void RewardVideoViewComplete(const std::string& rewardVideoName, bool success);
  void Pay(Request request);

  std::map<std::string, std::shared_ptr<RewardVideoConfig>> m_rewardVideoConfigsByName;
  Request m_request;      // the last
  Request m_seenRequest;  // the last before it whose video has begun: its reward may still come
  bool m_isRewardVideoInProgress = false;
};
