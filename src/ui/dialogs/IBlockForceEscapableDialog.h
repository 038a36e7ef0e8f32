#pragma once

/// Marks a dialog that the back key must not close.
class IBlockForceEscapableDialog {
 public:
  virtual ~IBlockForceEscapableDialog() = default;
};
