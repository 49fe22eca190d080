/*
 * Turns the server's data about boss fights into models whose texts are ready for display.
 * BattleRecordModel::Parse reads the fields first and then lets RobotLine or NewYearLine word the
 * event from them, depending on the kind of game. BossLuckModel maps a degree of luck to a text
 * and a colour. The views only have to show the results.
 */
#include "activities/hunts/robotboss/RobotBossModels.h"

#include <algorithm>
#include <cmath>

#include "app/localization/Lang.h"
#include "app/specs/RewardSpec.h"
#include "battle/flow/BattleGameTypes.h"
#include "city/rewards/RewardItemFactory.h"
#include "engine/text/Parse.h"
#include "engine/time/DateTime.h"
#include "foundation/utils/time/TimeHelper.h"
#include "ui/richtext/AsTyped.h"
#include "worldmap/core/WorldMapSpec.h"

namespace RobotBoss {

namespace {

std::string Red(const std::string& text) { return Format("[color=ffff1111]{0}[/color]", text); }

}  // namespace

void BattleRecordModel::Parse(const SFSObject& data, EnumRTSGameType gameType) {
    data.Take("name", Name).Take("time", Time).Take("type", Type).Take("alliance", Alliance).Take("boss_hp", BossHp);
    data.Take("hurt", Hurt).Take("item_id", ItemId).Take("item_count", ItemCount).Take("item_type", ItemType);
    data.Take("boss_id", BossId);
    // The attacker's name is player input inside a line of markup, so it goes through AsTyped
    // before the colour tags are put around it.
    const std::string attacker =
        Format("[color=fff5b94d]{0}[/color]", AsTyped(WorldMapSpec::GetFormattedPlayerNameFlat(Alliance, Name)));
    std::string line;
    // The kind of game must be decided before Type is read, because RobotAttack and NewYearOpening
    // share the value 0. For other kinds RichText stays as it was.
    if (gameType == EnumRTSGameType::RTS_WORLD_BOSS_ATTACK)
        line = RobotLine(attacker);
    else if (gameType == EnumRTSGameType::RTS_ACTIVITY_NEWYEAR)
        line = NewYearLine(attacker);
    else
        return;
    RichText = Format("[color=FF73FFF3]{0}\n[/color][color=FFDFFFBF]{1}[/color]",
                      TimeHelper::GetGameSampleTimeString(Time / DateTime::Second), line);
}

std::string BattleRecordModel::RobotLine(const std::string& attacker) const {
    if (Type != RobotAttack) {
        const std::string name = RewardSpec::GetNameByType(static_cast<EnumRewardType>(ItemType), ItemId);
        return Lang::GetString(163178, attacker, RewardSpec::WithCount(name, ItemCount));  // "{0} was lucky: {1}"
    }
    // "{0} did {1:N0} damage and brought him down."
    if (BossHp.empty()) return Lang::GetString(163177, attacker, Red(Hurt + "%"));
    return Lang::GetString(163176, attacker, Red(Hurt + "%"), Red(BossHp + "%"));  // "{0} did {1:N0} damage..."
}

std::string BattleRecordModel::NewYearLine(const std::string& attacker) const {
    constexpr double percent = 100, nothing = 0.001;
    const std::string boss = Lang::GetString("new_year_rts_customs" + BossId);
    if (Type == NewYearOpening)
        return Lang::GetString(165410, attacker, boss);  // "{0} has opened the fight against the..."
    // With another type the line is empty, and RichText then holds just the time.
    if (Type != NewYearAttack) return "";
    const double lostHealth = percent - NumberOrZero<double>(BossHp);
    // Rounds down to two decimals, so a boss who is still alive never reads as wholly beaten:
    // 0.005 left means 99.995 lost, which becomes 99.99. With 87.656 left, 12.344 becomes 12.34.
    // Less than 0.001 lost counts as 0, and so does a negative loss, from health above 100.
    const double progress = lostHealth < nothing ? 0 : std::floor(lostHealth * percent) / percent;
    // "{0} took {2}% from the {1}, who has lost {3}% by now."
    return Lang::GetString(165411, attacker, boss, Red(Format("{0:F2}", NumberOrZero<double>(Hurt))),
                           Red(Format("{0:0.##}", progress)));
}

void BossLuckModel::ParseFrom(const SFSObject& data) {
    constexpr struct {
        int32_t text;
        Color color;
    } tiers[] = {
        {163172, {1, 0.5f, 0, 1}}, {163171, {1, 0.5f, 1, 1}}, {163170, {0.4f, 0.65f, 1, 1}},
        {163169, {0, 1, 0, 1}},    {163168, {1, 1, 1, 1}},  // "luck", "a little luck"
    };
    data.Take("name", Name).Take("abbr", Abbr).Take("uid", Uid).Take("picVer", PicVer).Take("pic", Pic);
    data.Take("index", Index);
    // From here on Name is the form for display, with the alliance's Abbr worked in, so it must
    // come after both have been taken.
    Name = WorldMapSpec::GetFormattedPlayerNameFlat(Abbr, Name);
    // Index counts from 1 and the table from 0: index 2 takes the second entry. An index outside
    // the table, such as 0 or 6, gets the text of the lowest degree and leaves ColorValue
    // unchanged.
    const bool isKnown = Index >= 1 && Index <= static_cast<int32_t>(std::size(tiers));
    if (isKnown) ColorValue = tiers[Index - 1].color;
    Desc = "(" + Lang::GetString(isKnown ? tiers[Index - 1].text : 163168) + ")";  // "a little luck"
    Rewards = RewardItemFactory::CreateRewardItems(data.GetSFSArray("ra"));
}

}  // namespace RobotBoss
