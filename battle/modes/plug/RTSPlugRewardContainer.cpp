/*
 * Works out how much has gathered since the rewards were last settled, and claims it from the
 * server. Nothing is added up as time goes by: each count comes from the server's timestamps and
 * the present world time. OnData parses a reply into Model, fires Changed and starts Tick, which
 * recounts every second and fires Changed again when the count differs. Tick also fetches new data
 * once NextRefreshTime has passed. Claiming goes through CmdRecieveRwd, whose reply renews the
 * model in the same way.
 */
#include "battle/modes/plug/RTSPlugRewardContainer.h"

#include <algorithm>

#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "battle/modes/plug/RTSPlugSystem.h"
#include "city/items/ItemSystem.h"
#include "city/rewards/RewardController.h"
#include "city/rewards/RewardItemFactory.h"
#include "engine/time/Timer.h"
#include "foundation/utils/time/TimeHelper.h"
#include "net/Command.h"
#include "ui/core/UIManager.h"

void RTSPlugRewardItemModel::ParseFrom(const SFSObject& data) {
    data.Take("ra", Rewards).Read("award_time", LastRecieveTime).Read("settle_rate", IntervalTime);
}

int32_t RTSPlugRewardItemModel::Num() const {
    // A row without an interval yields nothing, which also keeps the division below from dividing
    // by zero.
    if (IntervalTime <= 0) return 0;
    const int64_t passed = TimeHelper::GetWorldTimestampInMilliSec() - LastRecieveTime;
    // Counts whole intervals: 150000 ms at an interval of 60000 make 2, and the rest waits. The
    // clamp turns a time still ahead into 0 and stops the count at the limit.
    return static_cast<int32_t>(std::clamp<int64_t>(passed, 0, MaxPlugTimeInMilSec) / IntervalTime);
}

// Parsed from the raw data at each call. GetRewardInfos relies on that, as it multiplies the
// counts of the items it gets.
ItemPresenterInfoList RTSPlugRewardItemModel::Items() const { return RewardItemFactory::Parse2RewardList(Rewards); }

void RTSPlugRewardModel::ParseFrom(const SFSObject& data) {
    RateType = data.EnsureGetUtfStringAsInt("type", 0);
    data.Read("max_time", MaxPlugTime).Take("c_ra", RateInfos);
    // The limit stands once in the reply, in seconds, while the rows count in milliseconds. This
    // must follow the line above, which reads both the limit and the rows.
    for (const Ref<RTSPlugRewardItemModel>& row : RateInfos) row->MaxPlugTimeInMilSec = MaxPlugTime * DateTime::Second;
    data.Read("r_next_time", NextRefreshTime).Read("reward_time", LastRecieveTime);
    ExtraRwds = RewardItemFactory::Parse2RewardList(data.GetData("r_ra").Elements());
}

// Adds up intervals of different rows, so it tells whether something has gathered or changed, not
// how many items there are.
int32_t RTSPlugRewardModel::UnitsInAll() const {
    int32_t units = 0;
    for (const Ref<RTSPlugRewardItemModel>& row : RateInfos) units += row->Num();
    return units;
}

bool RTSPlugRewardModel::HasReward() const { return !ExtraRwds.empty() || UnitsInAll() > 0; }

bool RTSPlugRewardModel::IsMaxTime() const {
    return TimeHelper::GetWorldTimestampInMilliSec() - LastRecieveTime >= MaxPlugTime * DateTime::Second;
}

namespace {

constexpr struct {
    RTSPlugRateType type;
    const char* text;
    double seconds;
} rateUnits[] = {{RTSPlugRateType::Day, "Hang_up_44", 86400},  // "{0} a day"
                 {RTSPlugRateType::Hour, "Hang_up_43", 3600},  // "{0} an hour"
                 {RTSPlugRateType::Min, "Hang_up_42", 60},     // "{0} a minute"
                 {RTSPlugRateType::Sec, "Hang_up_41", 1}};     // "{0} a second"

// Empty for a row without a speed, and for an unknown type.
std::string RateTextOf(int32_t rateType, double count, int64_t intervalMilliseconds) {
    if (intervalMilliseconds <= 0) return "";
    // A row that gives 5 items every 60000 ms has, by the hour, 5 * 1000 * 3600 / 60000 = 300.
    for (const auto& unit : rateUnits)
        if (static_cast<int32_t>(unit.type) == rateType)
            return Lang::GetString(unit.text, NumberText(count * DateTime::Second * unit.seconds /
                                                             static_cast<double>(intervalMilliseconds),
                                                         "0.##"));
    return "";
}

}  // namespace

std::vector<RTSPlugRewardModel::Rate> RTSPlugRewardModel::GetDisplayRateModel() const {
    std::vector<Rate> rates;
    for (const Ref<RTSPlugRewardItemModel>& row : RateInfos)
        for (const Ref<ItemPresenterInfo>& item : row->Items())
            rates.push_back({item, RateTextOf(RateType, static_cast<double>(item->Count.Value()), row->IntervalTime)});
    return rates;
}

ItemPresenterInfoList RTSPlugRewardModel::GetRewardInfos() const {
    ItemPresenterInfoList rewards = ExtraRwds;
    for (const Ref<RTSPlugRewardItemModel>& row : RateInfos) {
        const int32_t units = row->Num();
        // Left out, as its cards would show a count of 0.
        if (units == 0) continue;
        for (const Ref<ItemPresenterInfo>& item : row->Items()) {
            // A row's items are what one interval brings: 20 of an item after 3 intervals become
            // 60.
            item->Count.SetValue(item->Count.Value() * units);
            rewards.push_back(item);
        }
    }
    return rewards;
}

// ---- the server ----

void RTSPlugRewardContainer::CmdGetData() {
    Command("rts.plug.chest.view").Loading().Send({this, &RTSPlugRewardContainer::OnData});
}

void RTSPlugRewardContainer::CmdRecieveRwd() {
    const auto onReply = [this](const SFSObject& reply) {
        // The model is renewed first, so that the views no longer offer what was just claimed when
        // the list of rewards opens.
        OnData(reply);
        const SFSArray records = reply.GetData("ra").Elements();
        Systems().Item()->GetRewardController().HandleMyRewardSFSAry(records, EnumRewardAlertType::None);
        const ItemPresenterInfoList rewards = RewardItemFactory::Parse2RewardList(records);
        if (!rewards.empty()) UIManager::CreateGetRewardListAlert(rewards);
    };
    Command("rts.plug.chest.receive").Waiting().Send({this, onReply});
}

void RTSPlugRewardContainer::OnData(const SFSObject& data) {
    Model.ParseFrom(data);
    // Noted before the signal, so that the first Tick doesn't report the same count as a change.
    mLastUnits = Model.UnitsInAll();
    Changed.OnNext();
    mTimer = Timer::Every(1, {this, &RTSPlugRewardContainer::Tick});
}

void RTSPlugRewardContainer::Tick() {
    const int32_t units = Model.UnitsInAll();
    const bool hasChanged = units != mLastUnits;
    mLastUnits = units;
    if (hasChanged) Changed.OnNext();
    constexpr int64_t late = 2000;  // the server's clock may be a moment behind
    const int64_t next = Model.NextRefreshTime;
    const bool isDue = next > 0 && TimeHelper::GetWorldTimestampInMilliSec() >= next + late;
    // Each refresh time is asked about once, even if the reply brings the same time again;
    // otherwise a request would go out every second. Outside the animation scene the time isn't
    // marked as asked, so the request is made up for when he is back.
    if (!isDue || next == mAskedAbout || !RTSPlugSystem::CheckAnimationScene()) return;
    mAskedAbout = next;
    CmdGetData();
}
