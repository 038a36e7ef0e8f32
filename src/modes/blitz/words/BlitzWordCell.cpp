/*
 * Builds a row of slots out of a word and passes the word's state down to them. Populate makes a
 * slot for each letter, gives each the same points mechanic and then applies the word's own. A
 * reward set on the word goes to its first slot, which is also where its icons start from.
 * TriggerMechanics runs the effects one after another, not side by side.
 */
#include "modes/blitz/words/BlitzWordCell.h"

#include "engine/core/Describe.h"
#include "plate/mechanics/MechanicManager.h"

REGISTER_TYPE(BlitzWordCell)

void BlitzWordCell::Populate(std::shared_ptr<CellData> cellData) {
  BaseCellLayoutCell::Populate(std::move(cellData));
  m_spelled = data->spelled;
  PopulateSlots();
  ApplyMechanic(data->mechanic);  // last, or the first slot's own reward would hide the word's
}

void BlitzWordCell::PopulateSlots() {
  CellDatas slots;
  for (const char letter : data->word) {
    auto slot = std::make_shared<BlitzSlotCellData>();
    slot->letter = letter;
    slot->position = int(slots.size());
    slot->spelled = m_spelled;
    slot->wordCell = this;
    slots.push_back(std::move(slot));
  }
  PopulateCells(slots);

  const auto mechanic = MechanicManager::instance().GetBlitzSlotMechanic(SLOT_MECHANIC_NAME);
  for (const Ref<BlitzSlotCell>& slot : GetCells()) slot->ApplyMechanic(mechanic);
}

void BlitzWordCell::AssetPoolRelease() {
  data = nullptr;
  m_spelled = false;
  ForgetMechanic();
  ClearCells();
}

void BlitzWordCell::SetSpelled(bool spelled) {
  m_spelled = spelled;
  for (const Ref<BlitzSlotCell>& slot : GetCells()) slot->SetSpelled(spelled);
}

void BlitzWordCell::SetHintedLetters(const std::vector<bool>& isLetterHinted) {
  // A list of another length is dropped whole, before any slot has changed; a shorter one would be
  // read past its end.
  if (std::ssize(isLetterHinted) != GetCellCount()) return;
  for (int position = 0; position < GetCellCount(); ++position)
    GetCell(position)->SetHinted(isLetterHinted[position]);
}

std::vector<Ref<BlitzSlotCell>> BlitzWordCell::GetHintedCells() const {
  // A copy is filtered, so the row keeps all its slots.
  std::vector<Ref<BlitzSlotCell>> hinted = GetCells();
  std::erase_if(hinted, [](const auto& slot) { return !slot->hinted(); });
  return hinted;
}

void BlitzWordCell::SetReward(std::shared_ptr<IReward> reward) {
  if (BlitzSlotCell* first = GetCell(0)) first->SetReward(std::move(reward));
}

SceneObject* BlitzWordCell::GetDooberOrigin() const {
  const BlitzSlotCell* first = GetCell(0);
  return first ? first->GetDooberOrigin() : nullptr;
}

Routine BlitzWordCell::TriggerMechanics(Ref<ILevelScreen> screen) {
  // The call at the end is made in this case too, so the effect must take its mechanic off the
  // word if it is to run just once.
  if (const auto mechanic = GetAppliedMechanic(); mechanic && mechanic->OutlastsRun())
    co_await TriggerMechanic(screen);
  for (int position = 0; position < GetCellCount(); ++position)
    co_await GetCell(position)->TriggerMechanic(screen);
  co_await TriggerMechanic(screen);
}

int BlitzWordCell::CompareTo(const BlitzWordCell& other) const {
  // Length decides before letters: "zoo" against "acid" gives 3 - 4 = -1 and comes first.
  const int lengths = int(word().size()) - int(other.word().size());
  return lengths != 0 ? lengths : word().compare(other.word());
}
