/*
 * Turns the server's groups of tuning values into typed models and answers the questions that take
 * more than one field. A ParseFrom copies one group into its struct, and the reader chosen for a
 * key decides what a bad text does: become 0, keep the old value or throw. The later questions,
 * such as weights, open chat channels and refresh times, work on the stored fields together with
 * the world clock or the level of the main building. They expect the group to have been parsed
 * before; until then they answer from the defaults in the header.
 */
#include "player/config/ValueModels.h"

#include "app/KelSystemManager.h"
#include "city/buildings/BuildingSystem.h"
#include "config/types/ResourceType.h"
#include "engine/math/Round.h"
#include "engine/text/Format.h"
#include "engine/text/Parse.h"
#include "foundation/utils/extensions/TypeExtension.h"
#include "foundation/utils/time/TimeHelper.h"
#include "player/models/GoldConvertions.h"
#include "social/chat/ChatTypes.h"

// The readers differ in what they make of a text that is no number: Read and Decimal take it as 0, TypeExtension also
// logs it, and Required throws.

namespace {

double ReadDecimal(const SFSObject& data, const char* key) {
    return NumberOrZero<double>(data.EnsureGetUtfString(key));
}

// With 0 in place of a missing number the game would go on wrongly.
int32_t ReadRequired(const SFSObject& data, const char* key) {
    // The exception leaves the calling ParseFrom at once, so fields that it would have read after
    // this key keep their former values.
    const auto number = ParseNumber<int32_t>(data.EnsureGetUtfString(key));
    if (!number) throw FormatError(Format("the data config has no whole number under {0}", key));
    return *number;
}

// Midnight at the start of the current world day. Weeks and months are counted from here, so their
// refresh times fall on midnight too, whatever the hour of the call.
DateTime WorldToday() { return DateTime::FromSeconds(TimeHelper::GetWorldTimestampInSec()).Midnight(); }

}  // namespace

void AccountCfgModel::ParseFrom(const SFSObject& data) {
    data.Read("k1", maxGameCnt).Read("k2", cnt_forbidden_swith).Read("k3", cnt_forbidden_level);
    cnt_forbidden_playingtime = ReadDecimal(data, "k4");
}

void AlScienceCfgModel::ParseFrom(const SFSObject& data) {
    // A number above 0 turns it on; 0, a negative number and a text that is no number all leave it
    // off.
    Switch = TypeExtension::ToInt(data.EnsureGetUtfString("switch")) > 0;
}

void AllianceCostModel::ParseFrom(const SFSObject& data) {
    data.Read("k1", K1).Read("k2", K2).Read("k3", K3).Read("k4", K4);
    data.Read("k5", K5).Read("k6", K6).Read("k7", K7).Read("k8", K8);
}

void InviteCostModel::ParseFrom(const SFSObject& data) { K1 = ReadRequired(data, "k1"); }

void WorldAlliancewarModel::ParseFrom(const SFSObject& data) {
    data.Take("k1", World_alliance_war_min_level);
    // Unlike Read, this keeps the former value if the text is no whole number, so a bad text
    // doesn't shrink rallies to 0 members.
    K2 = ParseNumber<int32_t>(data.EnsureGetUtfString("k2")).value_or(K2);
}

void BuildingBaseModel::ParseFrom(const SFSObject& data) {
    data.Read("k1", K1).Read("k2", K2).Read("k3", K3).Read("k4", K4).Read("k5", K5);
    data.Read("k6", K6).Read("k7", K7);
}

void CdToycoinModel::ParseFrom(const SFSObject& data) {
    K1 = TypeExtension::ToFloat(data.EnsureGetUtfString("k1"));
    K2 = TypeExtension::ToFloat(data.EnsureGetUtfString("k2"));
}

int32_t CdToycoinModel::GetToyCoinByTime(int32_t seconds, bool isInstant) const {
    return PriceOfTime(seconds, isInstant, K1, K2);
}

void FreeSpeedUpTimeCfg::ParseOnInit(const SFSObject& dataConfig) {
    dataConfig.Read("freeSpdT", BuildMinSpeedUpTime).Read("tech_freeSpdT", TechMinSpeedUpTime);
}

// The text is parsed anew at each call. If it holds no whole number, the limit is 99999 instead of
// 0, which would forbid any level at all.
int32_t PlayerMaxModel::MaxBuildLv() const { return ParseNumber<int32_t>(K3).value_or(99999); }

void WorldFire1Model::ParseFrom(const SFSObject& data) {
    data.Read("k2", K2);
    // K2 is already stored when one of these two throws, so a failure can leave the model half
    // updated.
    K3 = ReadRequired(data, "k3");
    K4 = ReadRequired(data, "k4");
}

void WorldFire2Model::ParseFrom(const SFSObject& data) {
    K1 = ReadRequired(data, "k1");
    K3 = ReadRequired(data, "k3");
}

void ResourcesWeightModel::ParseFrom(const SFSObject& data) {
    data.Read("k1", WoodWeight).Read("k2", StoneWeight).Read("k3", IronWeight);
    data.Read("k4", FoodWeight).Read("k5", SilverWeight).Read("k6", GoldWeight);
}

int32_t ResourcesWeightModel::GetResourceWeightByType(EnumWorldResourceType type) const {
    // A weight's place must equal the number of its type: 0 is wood, 1 stone, 2 iron, 3 food, 4
    // silver and 5 gold. Reordering this list or the enum alone would mix up the loads.
    const int32_t weights[] = {WoodWeight, StoneWeight, IronWeight, FoodWeight, SilverWeight, GoldWeight};
    // The cast to an unsigned type turns a negative number into a huge one, so a single comparison
    // catches both ends. Types outside the list weigh 1.
    const auto index = static_cast<size_t>(type);
    return index < std::size(weights) ? weights[index] : 1;
}

void WorldMarchTimeModel::ParseFrom(const SFSObject& data) {
    K1 = ReadDecimal(data, "k1");
    K2 = ReadDecimal(data, "k2");
    K4 = ReadDecimal(data, "k4");
    K5 = ReadDecimal(data, "k5");
}

void WorldRallyModel::ParseFrom(const SFSObject& data) {
    // The keys count from 1 and the array from 0: k1 goes to K[0] and k8 to K[7].
    for (size_t i = 0; i < K.size(); ++i) data.Take(Format("k{0}", i + 1), K[i]);
}

void ChatCrossModel::ParseFrom(const SFSObject& data) {
    data.Read("g", CrossServersChatSwitch).Read("la", CrossLanguageChatSwitch);
    data.Read("g_i_s", CrossServersChatCdTime).Read("la_i_s", CrossLanguageChatCdTime);
    data.Read("g_b_v", CrossServersChatBaseLvLimit).Read("la_b_v", CrossLanguageChatBaseLvLimit);
}

bool ChatCrossModel::ChannelIsUnlock(Chat::EnumChannelType channel) const {
    const int32_t level = BaseLevel();
    // Both channels need their own switch and their own level, and the level at the limit itself
    // is enough. For other channels the answer is false, so this can't be asked about ordinary
    // ones.
    if (channel == Chat::EnumChannelType::Cross_Language)
        return CrossLanguageChatSwitch && level >= CrossLanguageChatBaseLvLimit;
    return channel == Chat::EnumChannelType::Cross_Servers && CrossServersChatSwitch &&
           level >= CrossServersChatBaseLvLimit;
}

void RankingCfgModel::ParseFrom(const SFSObject& data) { K3 = TypeExtension::ToInt(data.EnsureGetUtfString("k3")); }

void Christmas2018Privilege::ParseFrom(const SFSObject& data) {
    data.Take("active", Active).TakeSeconds("et", EndTime);
}

// The second of EndTime itself no longer counts as active.
bool Christmas2018Privilege::IsActive() const { return Active && TimeHelper::GetWorldTimestampInSec() < EndTime; }

void IAPIntergrationModel::ParseFrom(const SFSObject& data) {
    // The key's presence is the switch; its value isn't looked at. Without it the kind of week
    // stays as it was, and with it a weekType other than 2 means Monday.
    Switch = data.ContainsKey("ex_afk");
    if (Switch) WeekRefreshType = data.EnsureGetInt("weekType") == 2 ? WeekType::Sunday : WeekType::Monday;
}

int32_t IAPIntergrationModel::DayRefreshSecond() const { return TimeHelper::GetTomorrowTimeInSec(); }

int32_t IAPIntergrationModel::WeekRefreshSecond() const {
    constexpr int daysOfAWeek = 7;
    const DateTime today = WorldToday();
    const int firstDay = WeekRefreshType == WeekType::Sunday ? 0 : 1;  // as DayOfWeek() counts
    // Adding 7 before the subtraction keeps the remainder from being negative. With weeks from
    // Monday, a Wednesday gives (3 + 7 - 1) % 7 = 2 days gone, so the refresh is 5 days ahead; a
    // Sunday gives 6 and is 1 day ahead. On the first day itself 0 are gone, which leads to the
    // next week and not to today.
    const int daysGone = (today.DayOfWeek() + daysOfAWeek - firstDay) % daysOfAWeek;
    return Truncate32(today.Add((daysOfAWeek - daysGone) * DateTime::Day).Seconds());
}

int32_t IAPIntergrationModel::MonthRefreshSecond() const {
    const DateTime today = WorldToday();
    // After December comes month 1 of the next year, as there is no month 13.
    const bool isDecember = today.GetMonth() == 12;
    const DateTime next =
        isDecember ? DateTime::Of(today.GetYear() + 1, 1, 1) : DateTime::Of(today.GetYear(), today.GetMonth() + 1, 1);
    return Truncate32(next.Seconds());
}

void PlannerTargetModel::ParseFrom(const SFSObject& data) {
    // Without "s" the group is off, and what was told before stays.
    if (!data.EnsureGetBool("s")) return;
    data.Read("ps", ApproachOfAchievingSwitch).Read("rl", RTSStrikeBackUnlockMainCityLv);
    data.Read("sul", SciencePointUnlockMainCityLv);
}
