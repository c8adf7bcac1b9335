#include "Bench.h"
#include "model/items/SampleItems.h"
#include "sandbox/realm/world/Ids.h"
#include "scene/BusyTown.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"

namespace {

using bench::BusyTown, bench::Gl;

constexpr int kFigures = 100;

// A different item in every cell, with a number on those that stack.
void fillBag(TestGame& game) {
  const auto& table = ZELTableManager::getInstance()->objects;
  auto row = table.begin();
  for (int cell = 0; cell < kMainBagGrid.cells() && row != table.end(); ++cell, ++row) {
    const stObjectLocation place =
        mainBagLocation({cell % kMainBagGrid.columns, cell / kMainBagGrid.columns});
    game.feed(
        stAddObjectPropertyUserCmd{.object = sampleItem(cell + 1, row->first, place, +row->second.maxCount)});
  }
}

// The first opening of a game, when none of the window's pictures has been read.
double secondsToOpenBag() {
  BusyTown town(kFigures, Gl::Without);
  fillBag(town.game);
  const double seconds = bench::seconds([&] {
    town.game.scene().openInventory();
    town.frame();
  });
  const bool full = std::ssize(town.game.player().items()) == kMainBagGrid.cells();
  return full && town.game.sees("arrange") ? seconds : -1;
}

double bagAgainstTownFrame() {
  return bench::ratioOfMeasured(
      secondsToOpenBag, [] { return BusyTown(kFigures, Gl::With).medianFrameSeconds(100); }, 3);
}

const bench::Row bag{"the frame that opens the full bag without GL, against a town frame", 1,
                     bagAgainstTownFrame};

}  // namespace
