#pragma once

#include <memory>
#include <string>

#include "content/pools/IAssetPoolable.h"
#include "engine/core/Geometry.h"
#include "engine/scene/Component.h"

class Image;
class Sprite;

/// One small icon of a reward, on its way to where that is counted.
class Doober : public Component, public IAssetPoolable {
 public:
  /// Times are seconds of game time.
  struct Options {
    float spawnTime = 1;               ///< over which all icons of a burst appear
    float delayBetweenSpawns = 0;      ///< by which each sets off later than the one before, on top of that
    float tweenDelay = 0;              ///< before it turns upright and sets off
    float tweenUpTime = 1.2f;          ///< of the flight
    float tweenToPositionTime = 0.2f;  ///< of the burst
    float initialRotation = 45;        ///< degrees at most, either way
    float randomSpawnRange = 100;      ///< how far it bursts out at most, along each axis

    BOOST_DESCRIBE_CLASS(Options, (),
                         (spawnTime, delayBetweenSpawns, tweenDelay, tweenUpTime, tweenToPositionTime,
                          initialRotation, randomSpawnRange),
                         (), ())
  };

  Ref<Image> image;
  Options options;

  void SetSprite(std::shared_ptr<Sprite> sprite);
  /// Bursts out of one point of its parent, flies to the other after `startDelay`, and goes back to the pool.
  /// It is seen for as long as there is a target at that point.
  void Fly(Vector2 from, Vector2 to, Ref<SceneObject> target, float startDelay,
           const std::string& landingSound);

  void OnCreate() override;
  void OnFrame() override;
  void AssetPoolAwake() override;

  BOOST_DESCRIBE_CLASS(Doober, (Component), (image, options), (), ())

 private:
  void Land(const std::string& sound);
  void Vanish(float time);

  std::shared_ptr<Sprite> m_templateSprite;
  Ref<SceneObject> m_target;
  bool m_isSeen = false;
};
