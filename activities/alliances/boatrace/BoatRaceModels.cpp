/*
 * Keeps the state of the race that both boat tabs draw from, and fills it from the server's
 * replies and pushes. ParseFrom updates the fields and sets Stage at the end, which wakes its
 * subscribers. The battery isn't counted down in storage: BatteryLeft works it out from the clock
 * whenever it is asked. The choices of boat and heroes are also kept in the local preferences, to
 * fill in where the server names none. SkinText and SkinPicture give the race its festive looks.
 */
#include "activities/alliances/boatrace/BoatRaceModels.h"

#include "activities/alliances/boatrace/ActivityBoatRaceActivity.h"
#include "activities/alliances/boatrace/BoatRaceLog.h"
#include "activities/framework/ActivitySkins.h"
#include "activities/framework/ActivitySystem.h"
#include "app/localization/Lang.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "engine/text/Parse.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "foundation/utils/time/TimeHelper.h"
#include "heroes/core/HeroListMgr.h"
#include "heroes/core/HeroSources.h"
#include "player/models/PlayerModel.h"

namespace BoatRace {

namespace {

constexpr const char* boatChoice = "BoatRaceView::SelectShipSpecId";  // of all players here: the boats are the same

// The player's uid is part of the key, since heroes, unlike boats, differ from player to player on
// the same device.
std::string HeroChoice() { return "BoatRaceView::SelectHeroes" + Me().Uid; }

struct ResKind {
    BoatRaceResType type;
    const char *name, *desc, *icon;
};
constexpr ResKind resKinds[] = {
    {BoatRaceResType::BATTERY, "165188", "165204", "icon_boat_race_battery"},  // "Batteries", "The boat sails as..."
    {BoatRaceResType::ENGINE, "165189", "165205", "icon_boat_race_engine"},    // "Engines", "The better the engine..."
    {BoatRaceResType::LUCKY, "165190", "165206", "icon_boat_race_lucky_value"},  // "Luck", "Luck brings good finds."
};

// Gives null for an id that isn't in the table; the callers then return an empty text.
const ResKind* KindOf(BoatRaceResType type) {
    const auto kind = std::ranges::find(resKinds, type, &ResKind::type);
    return kind == std::end(resKinds) ? nullptr : kind;
}

}  // namespace

// ---- what drives a boat ----

void ActivityBoatRaceAllianceResModel::ParseFrom(const SFSObject& data) {
    data.Take("item_id", Type).Take("count", Count);
}

std::string ActivityBoatRaceAllianceResModel::Name() const {
    const ResKind* kind = KindOf(Type);
    return kind ? SkinText(kind->name) : "";
}

std::string ActivityBoatRaceAllianceResModel::Desc() const {
    const ResKind* kind = KindOf(Type);
    return kind ? SkinText(kind->desc) : "";
}

std::string ActivityBoatRaceAllianceResModel::Picture() const {
    const ResKind* kind = KindOf(Type);
    return kind ? SkinPicture(kind->icon) : "";
}

Ref<Sprite> ActivityBoatRaceAllianceResModel::Icon() const { return SpriteCollectionManager::GetSprite(Picture()); }

bool ActivityBoatRaceRequesterModel::WasHelpedBy(const std::string& uid) const {
    return std::ranges::count(HelperList, uid, &ActivityBoatRaceHelperModel::Uid) > 0;
}

// ---- the race ----

void ActivityBoatRaceProvider::ParseFrom(const SFSObject& data) {
    if (const SFSValue boat = data.GetData("specId")) {  // here a boat's place in the list, from 1
        SelectBoat = boat.ToInt();
        // The server's 0 means no choice, so the place saved by RememberBoat is used instead. If
        // the data has no "specId", the current choice stays.
        if (SelectBoat == 0) SelectBoat = UserDefaultSecured::GetIntForKey(boatChoice);
    }
    if (const SFSArray heroes = data.GetSFSArray("heros")) ParseHeroes(heroes);
    data.Take("boats", BoatModelList).Take("items", ResInfoList);
    data.TakeSeconds("reward_time", RewardTime).TakeSeconds("round_et", StageTime);
    data.TakeSeconds("last_t", mStartTime);
    data.Take("consume", mUsePerSecond).Take("evel_t", GetAllianceRewardTime);
    data.Take("helps", HelperModelList).Take("all_help", RequesterModelList);
    ParseAllianceBoat(data);
    if (const SFSArray lines = data.GetSFSArray("m_list")) AllianceInfo = LogOf(lines);
    AlRanks.ParseFrom(data);
    if (const SFSValue rank = data.GetData("ar")) AlRanks.InitSelf(rank.ToInt(), data.EnsureGetLong("ap"));
    data.Take("round", Stage);  // last: its subscribers read the other fields
}

void ActivityBoatRaceProvider::ParseHeroes(const SFSArray& heroes) {
    // Runs only if the data contains "heros", so an empty array means that the server knows no
    // crew. Then the saved ids are looked up among his own heroes.
    HeroCardInfoList.clear();
    for (const SFSObject& each : heroes.Objects())
        HeroCardInfoList.push_back(HeroCardInfo::Parse(each, EnumHeroDataSource::Others));
    if (!HeroCardInfoList.empty()) return;
    const HeroCards chosen = OwnHeroes().GetHeroListByUUIDs(UserDefaultSecured::GetStringForKey(HeroChoice()), '|');
    HeroCardInfoList.assign(chosen.begin(), chosen.end());
}

void ActivityBoatRaceProvider::ParseAllianceBoat(const SFSObject& data) {
    // One of the three keys is enough to rebuild the whole list, in the order in which the page
    // shows it. Won resources come afterwards, so that they add to the new values instead of being
    // replaced by them.
    if (data.ContainsKey("hp") || data.ContainsKey("speed") || data.ContainsKey("lucky"))
        AllianceResModels = {{BoatRaceResType::BATTERY, data.EnsureGetInt("hp")},
                             {BoatRaceResType::ENGINE, 0, data.EnsureGetUtfString("speed")},
                             {BoatRaceResType::LUCKY, data.EnsureGetInt("lucky")}};
    AddWonResources(data.GetSFSArray("rewards"));
}

// Until the server sends the boat's values again, what he has won for the race raises them here. For an engine nothing
// changes on the page, which shows a speed that only the server knows. Our server has "itemId" and "rewardAdd" in
// "value", so that none of this applies: there he first has to give to the boat what he has won.
void ActivityBoatRaceProvider::AddWonResources(const SFSArray& rewards) {
    for (const SFSObject& reward : rewards.Objects()) {
        if (reward.EnsureGetInt("type") != static_cast<int32_t>(EnumRewardType::R_BoatRaceRes)) continue;
        const BoatRaceResType won{reward.EnsureGetInt("itemId")};
        const auto value = std::ranges::find(AllianceResModels, won, &ActivityBoatRaceAllianceResModel::Type);
        // For example, "itemId" 110001 with "rewardAdd" 5 raises the battery's count by 5. Before
        // the boat's values have arrived the list is empty, and the reward is passed over.
        if (value != AllianceResModels.end()) value->Count += reward.EnsureGetInt("rewardAdd");
    }
}

bool ActivityBoatRaceProvider::HasArrived() const {
    // Without the check of HasLeft, a RewardTime of 0 would count as an arrival long ago.
    return HasLeft() && TimeHelper::GetWorldTimestampInSec() >= RewardTime;
}

int32_t ActivityBoatRaceProvider::BatteryLeft() const {
    const auto battery =
        std::ranges::find(AllianceResModels, BoatRaceResType::BATTERY, &ActivityBoatRaceAllianceResModel::Type);
    if (battery == AllianceResModels.end()) return 0;
    if (Stage.Value() != Sailing) return battery->Count;
    // With a full battery of 100 and a use of 2 a second, 40 are left after 30 seconds. A use of 0
    // counts as 1. The sum is done in 64 bits and clamped before the cast, so neither a very early
    // start time nor one slightly ahead of the clock gives a value outside 0 to FullBattery.
    const int64_t used = (TimeHelper::GetWorldTimestampInSec() - mStartTime) * std::max(mUsePerSecond, 1);
    return static_cast<int32_t>(std::clamp<int64_t>(FullBattery - used, 0, std::max(FullBattery, 0)));
}

// Whole seconds, rounded down: 5 left at 2 a second give 2. The lower bound of 1 also prevents a
// division by zero.
int32_t ActivityBoatRaceProvider::BatterySeconds() const { return BatteryLeft() / std::max(mUsePerSecond, 1); }

// ---- what he chose ----

void RememberHeroes(const ItemPresenterInfoList& heroes) {
    // Joined with "|", the separator by which ParseHeroes splits them again. Each entry has to be
    // a real hero card; the empty seats that ShowCrew adds are only in its own copy.
    std::string uuids;
    for (const Ref<ItemPresenterInfo>& hero : heroes)
        uuids += (uuids.empty() ? "" : "|") + Cast<HeroCardInfo>(hero)->UUID;
    UserDefaultSecured::SetStringForKey(HeroChoice(), uuids);
    UserDefaultSecured::Flush();
}

void RememberBoat(int32_t place) {
    UserDefaultSecured::SetIntForKey(boatChoice, place);
    UserDefaultSecured::Flush();
}

// ---- festivals ----

namespace {

const DefaultSkinActivityInfo& Info() { return GetActivity<ActivityBoatRaceActivity>()->Info; }

}  // namespace

bool IsDressed() {
    // The null check has to come first, because Info() dereferences the activity. SkinText and
    // SkinPicture rely on it by calling this before Info().
    return GetActivity<ActivityBoatRaceActivity>() != nullptr && Info().Skin != DefaultSkinActivityInfo::NoSkin;
}

std::string SkinText(const std::string& key) {
    if (!IsDressed()) return Lang::GetString(key);
    // The skin is appended to the key, so with skin 1 "165201" is looked up as "165201_1". A
    // festival needs texts only for what it changes.
    const std::string festive = Lang::Find(Format("{0}_{1}", key, Info().Skin));
    return festive.empty() ? Lang::GetString(key) : festive;
}

std::string SkinPicture(const std::string& name) {
    return IsDressed() ? SkinViewExtends::GetSkinString(Info(), name) : name;
}

}  // namespace BoatRace
