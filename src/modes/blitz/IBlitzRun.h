#pragma once

class BlitzPointsReward;
class BlitzTimeReward;
class SceneObject;

/// A run, as the rewards that pay into it see it.
class IBlitzRun {
 public:
  virtual ~IBlitzRun() = default;

  static IBlitzRun* GetActive();  ///< null on any screen but blitz's

  virtual void AddTime(BlitzTimeReward& reward, int applicationCount, SceneObject* dooberOrigin) = 0;
  virtual void AddPoints(BlitzPointsReward& reward, int applicationCount, SceneObject* dooberOrigin) = 0;
};
