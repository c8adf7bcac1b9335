#pragma once

// Dialogs of the game layer that the world closes or looks for, by their tags among its children.
namespace dialogTag {
inline constexpr int kBag = 5, kStorage = 16, kQuestion = 21, kNpcShop = 23, kOthersStall = 40,
                     kWorldMap = 43;
}
