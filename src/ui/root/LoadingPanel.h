#pragma once

#include <string>

#include "engine/scene/Component.h"

class Label;
class ProgressBarBehaviour;

/// Covers the game while it starts, restarts or downloads content. The ViewManager drives it.
class LoadingPanel : public Component {
 public:
  Ref<Label> buildVersionText;
  Ref<Label> loadingText;
  Ref<ProgressBarBehaviour> loadingProgressBar, downloadProgressBar;
  bool isDownloading = false;

  void Show();  ///< without a message and without bars
  void Hide();

  void UpdateLoadingProgress(const std::string& localizationKey, int currentProgress, int maxProgress);
  void SetLoadingText(const std::string& localizationKey);
  void SetLoadingProgressBar(int currentProgress, int maxProgress);
  void SetDownloadProgressActive(bool value);
  void UpdateDownloadProgress(float downloadProgress);

  BOOST_DESCRIBE_CLASS(LoadingPanel, (Component),
                       (buildVersionText, loadingText, loadingProgressBar, downloadProgressBar), (), ())
};
