#pragma once
// Which features the main building's level has opened:
//
//   if (!CheckUnlocked(EnumUnlockType::LM)) return;

#include <map>

#include "app/KelBaseSystem.h"
#include "engine/core/Enum.h"

class PlayerSystem;

// The server names each in lower case. LM: alliances; LT: joining one from the chat; DDT: searching the map; MRRW:
// daily quests; JS: promoting troops; TX: special training; PQJJ: strengthening soldiers; FJSD: planes; GZZX: refitting
// them; ZONGBU: the heroes' place; YXZM: recruiting them; WR, ZHIHUI: their offices; DJHC: combining items; RTSSD:
// sweeps; GX: raising an office; ZBCJ: the black market; YX: heroes; YXHS, YXZH: recycling and exchanging them; KJZSD:
// training pilots; KJD: points for research; SC: boosts for gold; WGZY: the boosts' icon; SCZBMBS: the sand arena;
// LHFJ: strike-backs. Nobody asks for the others, not even for DEDL: the second builder's queue tells whether there is
// one.
NAMED_ENUM(EnumUnlockType, _None = 0, YXHS, FJSD, FJYJ, DJHC, GZZX, TX, PQJJ, XHC, KJZSD, ZBCJ, ZBHEIS, ZBHS, ZBJD,
           ZBQH, ZJHS, GX, YXZH, KJD, SCZBMBS, YXZM, SC, RYZM, WR, JS, ZHIHUI, ZONGBU, YX, LM, LT, DDT, YJ, WGZY, DEDL,
           MRRW, HWZZ, RTSSD, XYJ, LHFJ, PC)

enum class EnumCustomUnlockType { ActShowLv = 0 };  // the icons of hot events, and the discounts on packs

namespace UnlockTypeHelper {
EnumUnlockType FindUnlockType(const std::string& shortName);  // _None for what names no feature
std::string FindUnlockShortName(EnumUnlockType type);
}  // namespace UnlockTypeHelper

class UnlockDataProvider : public KelSystemController<PlayerSystem> {
public:
    using KelSystemController::KelSystemController;
    static constexpr int32_t IgnoreMainCityLv = 10;  // what opens below it always shows its entrance

    std::map<std::string, int32_t> UnlockData;  // levels by short names; the first one told stays
    bool HideLockedEntranceSwitch = false;

    void ParsePushInit(const SFSObject& data);
    void ParseOnInitExt(const SFSObject& data);

    bool IsNewUnlockLevelUnlocked(EnumUnlockType type, bool showTips = false) const;  // the tip names the level
    int32_t GetNewUnlockLevel(EnumUnlockType type) const;                             // 0: it needs none
    bool IsEntranceShown(EnumUnlockType type) const;                                  // open, or soon to be
    bool IsCustomUnlockLevelUnlocked(EnumCustomUnlockType type) const;

private:
    const int32_t* NeededLevel(EnumUnlockType type) const;

    std::map<EnumCustomUnlockType, int32_t> mCustomLevels;
};

bool CheckUnlocked(EnumUnlockType type);  // if not, a toast tells him the level

UnlockDataProvider& Unlocks();
