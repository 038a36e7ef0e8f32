#pragma once

#include <functional>
#include <string>
#include <unordered_map>
#include <vector>

#include "foundation/managers/BaseBehaviour.h"
#include "foundation/util/ScopeExit.h"

class ICellData;
class LayoutGroup;
class ReturningRoutine;

/// All of a BaseCellLayout that does not depend on the class of its cells.
class CellLayoutCore : public BaseBehaviour {
 public:
  static constexpr int TARGET_FRAME_RATE = 15;  ///< that a stepwise population keeps up

  Ref<LayoutGroup> layoutGroup;

  bool populating() const { return m_populating; }  ///< while a stepwise population runs
  std::vector<std::string> GetCellIds() const;      ///< in no order

  /// Runs a stepwise population on an object. When that is switched off meanwhile, as a dialog is that
  /// another one hides, the population begins anew with its return, unless the list has been cleared or
  /// filled since.
  void StartPopulation(SceneObject& host, std::function<Routine()> population);

  BOOST_DESCRIBE_CLASS(CellLayoutCore, (BaseBehaviour), (layoutGroup), (), ())

 protected:
  /// For an override of PopulateCellsRoutine: `const auto busy = MarkPopulating();`
  auto MarkPopulating() {
    m_populating = true;
    return ScopeExit([this] { m_populating = false; });
  }
  Routine PopulateStepwise(int count, std::function<void()> clear, std::function<void(int)> add,
                           std::function<void()> sort);

  // Each refuses with a warning.
  bool CanAddCell(const ICellData* cellData) const;
  SceneObject* ParentOfCells(const LayoutGroup* group) const;
  BaseBehaviour* FindCell(const std::string& cellId) const;

  void RememberCell(const std::string& cellId, BaseBehaviour& cell);
  void ForgetCell(const std::string& cellId) { m_cellsById.erase(cellId); }
  void ForgetAllCells() { m_cellsById.clear(); }
  void DropPendingPopulation();  ///< one that was cut off: it would fill a list that has changed since

 private:
  std::unordered_map<std::string, Ref<BaseBehaviour>> m_cellsById;
  Ref<ReturningRoutine> m_population;
  bool m_populating = false;
};
