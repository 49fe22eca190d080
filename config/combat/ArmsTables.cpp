/*
 * Sorts event troops by fixed id lists, and derives from that their sort key and icon name. The
 * membership tests all go through IsIn.
 */
#include "config/combat/ArmsTables.h"

#include <algorithm>

namespace {

// These are the table's ids: in the first and the fourth list, the last two are 10 higher than their pattern.
constexpr int32_t christmas2018ArmyType[] = {108055, 108155, 108265, 108365};
constexpr int32_t christmas2019ArmyType[] = {108076, 108176, 108276, 108376};
constexpr int32_t christmas2020ArmyType[] = {108077, 108177, 108277, 108377};
constexpr int32_t spec11ArmyType[] = {108056, 108156, 108266, 108366};
constexpr int32_t linkageArmyType[] = {108075, 108175, 108275, 108375};

bool IsIn(std::span<const int32_t> types, int32_t id) { return std::ranges::find(types, id) != types.end(); }

}  // namespace

bool ArmsConfigLine::IsChristmas2018Army() const { return IsIn(christmas2018ArmyType, Id); }
bool ArmsConfigLine::IsChristmas2019Army() const { return IsIn(christmas2019ArmyType, Id); }
bool ArmsConfigLine::IsChristmas2020Army() const { return IsIn(christmas2020ArmyType, Id); }
bool ArmsConfigLine::IsLinkageArmy() const { return IsIn(linkageArmyType, Id); }
bool ArmsConfigLine::IsSpec11Army() const { return IsIn(spec11ArmyType, Id) || IsLinkageArmy(); }

// An army that is only in the Spec11 list gets 0, like ordinary troops; linkage armies get 3.
int32_t ArmsConfigLine::GetSpecialSortKey() const {
    if (IsChristmas2018Army()) return 1;
    if (IsChristmas2019Army()) return 2;
    if (IsLinkageArmy()) return 3;
    if (IsChristmas2020Army()) return 4;
    return 0;
}

// With an Extend_Id of 107005, the id 108056 gives "ico107005". The Christmas army 108076 gives
// "ico108076" whatever its Extend_Id.
std::string ArmsConfigLine::getIcon() const {
    return "ico" + std::to_string(Extend_Id > 0 && !IsChristmasArmy() ? Extend_Id : Id);
}
