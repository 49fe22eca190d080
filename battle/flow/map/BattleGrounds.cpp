/*
 * Answers which ground a battle takes place on and which assets that ground needs, from fixed
 * tables searched row by row. No lookup fails: unknown input gets a fallback ground.
 */
#include "battle/flow/map/BattleGrounds.h"

#include <algorithm>

namespace {

using Name = EnumRtsBackgroundName;

constexpr float usualFov = 15;
// The first row is what Of returns for an unknown name, so ShaFa, which needs no download, has to
// stay first.
constexpr BattleGround grounds[] = {
    {Name::ShaFa, "RTSBattleMap_ShaFa/res.assetbundle", "ShaFa", ""},
    {Name::ChuFang, "RTSBattleMap_ChuFang/res.assetbundle", "ChuFang", "RtsBackground_ChuFang", usualFov,
     /*hasReplacement=*/true},
    {Name::BingXiang, "RTSBattleMap_BingXiang/res.assetbundle", "BingXiang", "RtsBackground_BingXiang", usualFov,
     /*hasReplacement=*/true},
    {Name::YuShi, "RTSBattleMap_YuShi/res.assetbundle", "YuShi", "RtsBackground_YuShi"},
    {Name::SecretBase, "RTSBattleMap_SecretBase/res.assetbundle", "RTS_bigmap2", "RtsBackground_SecretBase"},
    {Name::NewYear_JP, "RTSBattleMap_NewYear_JP/res.assetbundle", "NewYear_JP", "RtsBackground_NewYear_JP", 10},
    {Name::NewYear_RUS, "RTSBattleMap_NewYear_RUS/res.assetbundle", "NewYear_RUS", "RtsBackground_NewYear_RUS", 12},
    {Name::YuanDan2019_JP, "RTSBattleMap_yuandan2019_JP/res.assetbundle", "yuandan2019_jp",
     "RtsBackground_YuanDan2019_JP"},
    {Name::ShiNei, "RTSBattleMap_ShiNei/res.assetbundle", "ShiNei", "RtsBackground_ShiNei"},
};

// Lists only rooms that differ from the default: room 5 is ChuFang, while room 8 has no row and
// gets ShaFa.
constexpr struct {
    int32_t room;  // PveRoomIndex
    Name ground;
} rooms[] = {
    {4, Name::ChuFang},    {5, Name::ChuFang},    {24, Name::ChuFang},  {25, Name::ChuFang},
    {42, Name::ChuFang},   {6, Name::BingXiang},  {7, Name::BingXiang}, {26, Name::BingXiang},
    {43, Name::BingXiang}, {44, Name::BingXiang}, {13, Name::YuShi},    {18, Name::YuShi},
    {32, Name::YuShi},     {35, Name::YuShi},     {49, Name::YuShi},    {50, Name::YuShi},
};

}  // namespace

// The reference points into the static table, so callers may keep it.
const BattleGround& BattleGrounds::Of(EnumRtsBackgroundName name) {
    const BattleGround* found = std::ranges::find(grounds, name, &BattleGround::name);
    return found == std::end(grounds) ? grounds[0] : *found;
}

EnumRtsBackgroundName BattleGrounds::OfRoom(int32_t roomIndex) {
    for (const auto& row : rooms)
        if (row.room == roomIndex) return row.ground;
    return Name::ShaFa;
}

EnumRtsBackgroundName BattleGrounds::OfPlugChapter(int32_t chapter) {
    // Chapters count from 1, so chapter 1 takes index 0, ShiNei, and chapter 4 takes ChuFang.
    // Others, such as 0 or 5, get YuShi.
    constexpr Name chapters[] = {Name::ShiNei, Name::ShaFa, Name::BingXiang, Name::ChuFang};
    return chapter >= 1 && chapter <= std::ssize(chapters) ? chapters[chapter - 1] : Name::YuShi;
}
