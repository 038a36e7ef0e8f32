#pragma once

#include <string>

/// A share or an amount by which something changes a trait.
class TraitModifier {
 public:
  static constexpr char DEFAULT_ID[] = "default_Id";

  const std::string id;  ///< all that have the same are removed together

  TraitModifier(std::string id, double value);
  virtual ~TraitModifier() = default;

  double modValue();
  void SetModValue(double value) { m_modValue = value; }

 protected:
  virtual void CalculateModValue() {}  ///< at most once a frame, for one whose value moves

 private:
  double m_modValue;
  int m_lastFrameCalculation = -1;
};
