#pragma once

/// A mechanic or an effect at work, which knows how to undo itself.
class IApplicator {
 public:
  virtual ~IApplicator() = default;
  virtual bool applied() const = 0;
  virtual void Apply() = 0;
  virtual void Remove() = 0;
};
