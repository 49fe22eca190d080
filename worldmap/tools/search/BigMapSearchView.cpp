/*
 * Lets the player pick a kind of target and a level, requests a place of that kind and moves the
 * world map there. mLists holds the targets of each tab; the picked one is known by its NameKey in
 * mTargetKey, under which its level is kept as well. LoadTab reads what was kept for a tab, and
 * ShowTab has to follow it, since it turns the key into mTarget and fills the rows and the slider.
 * Choices are written to the preferences at once. The reply to a search arrives in ShowFound,
 * which also closes the view.
 */
#include "worldmap/tools/search/BigMapSearchView.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "activities/hunts/worldboss/WorldBossActivity.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "config/types/GuideTarget.h"
#include "effects/GameEffectGeneralProvider.h"
#include "engine/text/Parse.h"
#include "engine/time/Timer.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "foundation/utils/time/TimeHelper.h"
#include "player/config/DataConfigModel.h"
#include "player/weather/WeatherDataProvider.h"
#include "progression/tutorial/GuideSystem.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/cells/SlideBars.h"
#include "worldmap/core/SmallControllers.h"
#include "worldmap/core/WorldMapNavigateController.h"
#include "worldmap/core/WorldMapSpec.h"
#include "worldmap/core/tiles/WorldMapTileOperationController.h"
#include "worldmap/tools/search/FindMonsterRewardView.h"
#include "worldmap/tools/search/WorldMapSearchMonsterController.h"

namespace {

using Target = BigMapSearchItemInfo;
using Section = Section_Index_Enum;

// The third number tells the field monsters apart, and the last two are the lowest and highest
// level. The name's key must be unique within a tab, because it identifies the picked target and
// its kept level. The first entry is the one chosen when nothing else is.
const std::vector<Target> monsterTargets = {
    {EnumTileType::FieldMonster, 0, 0, "sanrenzu", "monster_type_0", 1, 1},              // "Strays"
    {EnumTileType::FieldMonster, 0, 4, "newMonsterTypeIcon_1", "monster_type_4", 2, 5},  // "Champion"
    {EnumTileType::FieldMonster, 0, 3, "newMonsterTypeIcon_2", "monster_type_3", 2, 5},  // "Veteran"
    {EnumTileType::FieldMonster, 0, 2, "newMonsterTypeIcon_3", "monster_type_2", 2, 5},  // "Elite"
    {EnumTileType::FieldMonster, 0, 1, "newMonsterTypeIcon_4", "monster_type_1", 2, 5},  // "Common"
    {EnumTileType::LargeMonster, 0, 0, "largeboss_bust", "161017", 1, 5}};               // "Giants"
// Its type only tells it from the giants: to the server, goblins are LargeMonster. Live servers may have some of each
// level; ours finds the event's boss, whatever level he picks.
constexpr Target goblinTarget{EnumTileType::ChristmasBoss, 0, 0, "goblin_icon", "164493", 1, 5};      // "Frost Wardens"
const std::vector<Target> resourceTargets = {{EnumTileType::Resource, 0, 0, "0017", "108639", 1, 8},  // "Wood"
                                             {EnumTileType::Resource, 1, 0, "0018", "108640", 1, 8},  // "Stone"
                                             {EnumTileType::Resource, 2, 0, "0019", "108641", 1, 8},  // "Iron"
                                             {EnumTileType::Resource, 5, 0, "0021", "108644", 1, 8}};  // "Gold"
// PreselectedWeather returns these keys and ShowTab looks them up among the targets, so both must
// use the same strings.
constexpr const char *stones = "weather01", *raindrops = "weather02";  // "Rockfall", "Raindrop"
// For these the server wants the tile type as the kind of resource, too.
constexpr Target WeatherTarget(EnumTileType type, const char* icon, const char* key) {
    // With 0 as the highest level, ShowLevels hides the slider.
    return {type, static_cast<int32_t>(type), 0, icon, key, 0, 0};
}
const std::vector<Target> weatherTargets = {
    WeatherTarget(EnumTileType::WEATHER_STONE, "weather_stone", stones),
    WeatherTarget(EnumTileType::WEATHER_RAINDROP, "weather_raindrop", raindrops)};

// What is kept for each player, by the tab.
constexpr const char *lastTabKey = "LastTabIndexKey_", *lastTargetKey = "LastTargetIdKey_{0}_",
                     *levelsKey = "TabRecordKey_{0}_";

constexpr const char *lampOff = "icon_FindMonsterDark", *lampOn = "icon_FindMonsterLight";

WorldMapSystem& SearchedMap() { return *Systems().WorldMap(); }
WorldMapSearchMonsterController& HuntsToday() { return SearchedMap().SearchMonsterController(); }
const WeatherDataProvider& WeatherNow() { return GameEffects().GetWeatherDataProvider(); }
bool HasWeatherTab() { return Tuning().Switch.ClientSwitches.WeatherTabSwitch; }

bool IsTaught(std::initializer_list<Section> sections) {
    const Ptr<GuideSystem> guide = Systems().Guide();
    return std::ranges::any_of(sections, [&](Section section) { return guide->IsInGuideProcess(section); });
}

// While it rains, raindrops are preselected; while the wind blows, stones; else what he picked last.
std::string PreselectedWeather(const std::string& lastKey) {
    using enum EnumWeatherType;
    // There may be no weather at the moment, which counts as Weather_None.
    const Ptr<WeatherBuffModel> weather = WeatherNow().GetWeatherBuffModel();
    const EnumWeatherType type = weather ? weather->Type : Weather_None;
    // The current weather outranks his last choice: in rain, a kept weather01 still gives
    // weather02. In calm weather an empty key gives stones.
    if (type == Weather_Rain) return raindrops;
    if (type == Weather_Wind || lastKey.empty()) return stones;
    return lastKey;
}

// They are kept as "key,level|key,level|".
OrderedMap<std::string, int32_t> KeptLevels(int32_t tab) {
    // From "108639,4|108640,7|" come level 4 for wood and 7 for stone. The empty piece after the
    // last bar has no pair and is skipped. A level that can't be read becomes 0, which ShowLevels
    // raises to the target's lowest.
    OrderedMap<std::string, int32_t> levels;
    const std::string kept = UserDefaultSecured::GetStringForKeyWithUserId(Format(levelsKey, tab));
    for (std::string_view each : Split(kept, '|'))
        if (const auto pair = Split(each, ','); pair.size() == 2)
            levels.Set(std::string(pair[0]), NumberOrZero(pair[1]));
    return levels;
}

class BigMapSearchItem : public UIItem {
public:
    void Binding(const Target& info, bool isSelected, Callback<> onClick) {
        mIcon->SetSprite(SpriteCollectionManager::GetSprite(info.IconName));
        mNameText->SetText(Lang::GetString(info.NameKey));
        mSelectionMark->SetActive(isSelected);
        mOnClick = std::move(onClick);
    }

private:
    void OnBind(Binder& node) override {
        node("mIcon", mIcon);
        node("mLabelName", mNameText);
        node("mSelectSpr", mSelectionMark);
        // The button is bound once and calls whatever callback the latest Binding has stored, so a
        // row can be given another target.
        node("ButtonRect", [this] { mOnClick(); });
    }

    Ref<AdvancedImage> mIcon;
    Ref<StyledText> mNameText;
    Ref<Node> mSelectionMark;
    Callback<> mOnClick;
};

}  // namespace

void BigMapSearchView::Open(Ptr<UIActionBarBaseView> over) {
    UIManager::CreateAccompanyAlert<BigMapSearchView>(over)->SetBgIsBlack(false);
}

void BigMapSearchView::OnBind(Binder& node) {
    node("Tabs", mTabs);
    node("TableView", mTargets);
    node("Room/MonsterRootRect", mRewardBox, &BigMapSearchView::OnClickMonsterReward);
    node("Room/MonsterRootRect/mStackPanelMonster", mLampRow);
    node("Room/MonsterRootRect/mStackPanelMonster/Monster{0}Image", mLamps, 5);
    node("Room/MonsterRootRect/RewardTimeText", mRewardTimeText);
    node("Room/WeatherTime", mWeatherTime);
    node("Room/Level", mLevelRow);
    node("Room/Level/NumberText", mHighestLevelText);
    node("Room/Level/SliderBar", mSlider);
    node("SearchButton", mSearchButton, &BigMapSearchView::OnClickSearch);
}

void BigMapSearchView::OnInitGuideObjIdentify() {
    using enum Idientify_Index_Enum;
    // Three ids name the same button, so that the guide can find it by each of them.
    mGuide.AddIdentify(mSearchButton, {Bigmapsearchview_8000300, Bigmapsearchview_7230400, Bigmapsearchview_26000200});
}

void BigMapSearchView::OnInitializeComponent() {
    // The index is the tab, in the same order as the captions below. The lists are copies, so
    // AddEvents can extend the monsters without changing the constant that the next opening starts
    // from.
    mLists = {monsterTargets, resourceTargets, {}, weatherTargets};
    mTabs->InitTabs({Lang::GetString("search_monsters"), Lang::GetString("search_resources"),
                     Lang::GetString("search_events"), Lang::GetString("search_weather")});
    mTabs->SetTabActive(Activities, false);  // events add their targets to the monsters
    mTabs->SetTabActive(Weather, HasWeatherTab());
    // LoadTab comes first, as it replaces a kept tab that can't be used. The selection is silent
    // and the listener added after it, so that opening the view doesn't count as a change of tab.
    LoadTab(UserDefaultSecured::GetIntForKeyWithUserId(lastTabKey));
    mTabs->SetSelectTab(mTab, /*sendCallback=*/false);
    mTabs->onTabChanged.AddListener({this, &BigMapSearchView::OnTabChanged});
    mSlider->SetValueChangeListener({this, &BigMapSearchView::OnLevelChanged});
    // Called before ShowTab, so that events already known are among the rows it draws.
    LoadEvents();
    ShowTab();

    Timer::Every(1, {this, &BigMapSearchView::ShowNextWeather}).AddTo(Disposables());
    const auto showHunts = [this] { ShowHunts(); };
    HuntsToday().CurrentAttackMonsterNumber.Subscribe({this, showHunts}).AddTo(Disposables());
    HuntsToday().MonsterRewardStatus.Subscribe({this, showHunts}).AddTo(Disposables());
    // Comes last, because it selects tabs and moves the slider: lists and listeners must be in
    // place by then.
    FollowGuide();
}

void BigMapSearchView::FollowGuide() {
    if (IsTaught({Section::Section_Worldmap_Monster_1, Section::Section_Worldmap_Monster_2})) mTabs->Select(Monsters);
    if (IsTaught({Section::Section_Worldmap_Weather})) mTabs->Select(Weather);
    if (!IsTaught({Section::Section_Worldmap_Resource_Gather})) return;
    constexpr int32_t taughtLevel = 3;
    // The tab has to be selected before the level is set, since showing a tab gives the slider
    // that tab's own range and level.
    mTabs->Select(Resources);
    mSlider->SetValue(taughtLevel);
}

// ---- what there is to search ----

void BigMapSearchView::LoadEvents() {
    const Ptr<WorldBosses::WorldBossActivity> boss = GetActivity<WorldBosses::WorldBossActivity>();
    // A level below 1 means that the details haven't arrived. The boss's entry needs the level, so
    // adding waits for the answer, and the tab is drawn a second time. AddEvents appends to the
    // list, so it must run just once for each opening.
    if (boss && boss->State() == EnumActivityState::Open && boss->DetailModel.ActivityInfo.Level < 1)
        boss->SendGetActivityDetailCommand({this, [this] {
                                                AddEvents();
                                                ShowTab();
                                            }});
    else
        AddEvents();
}

void BigMapSearchView::AddEvents() {
    std::vector<Target>& list = mLists[Monsters];
    const Ptr<WorldBosses::WorldBossActivity> boss = GetActivity<WorldBosses::WorldBossActivity>();
    // Checked anew, as this may run after an answer. The event must be open and its end still
    // ahead.
    if (boss && boss->State() == EnumActivityState::Open &&
        TimeHelper::GetWorldTimestampInSec() < boss->GetInfo().EndTime) {
        // The boss has one level, used as both lowest and highest. It isn't for the slider, which
        // ShowLevels hides for a boss whatever its level.
        const int32_t level = boss->DetailModel.ActivityInfo.Level;
        list.push_back({EnumTileType::WorldBoss, 0, 0, "world_boss_bust", "137444", level, level});  // "World boss"
    }
    if (IsActivityOpen(EnumActivityEventType::kEventTypeChristmasPVE)) list.push_back(goblinTarget);
}

void BigMapSearchView::LoadTab(int32_t tab) {
    // The kept tab may no longer exist: weather, kept from before its switch was turned off,
    // becomes the monsters, as does a number out of range. The keys below use the corrected tab.
    const bool exists = tab >= 0 && tab < TabCount && (tab != Weather || HasWeatherTab());
    mTab = exists ? tab : Monsters;
    // A lesson of the tutorial begins at the first target.
    if (!IsTaught({Section::Section_Worldmap_Resource_Gather, Section::Section_Worldmap_Monster_1,
                   Section::Section_Worldmap_Monster_2, Section::Section_Worldmap_Weather}))
        mTargetKey = UserDefaultSecured::GetStringForKeyWithUserId(Format(lastTargetKey, mTab));
    if (mTab == Weather) mTargetKey = PreselectedWeather(mTargetKey);
    // Must be read together with the tab. OnLevelChanged writes the whole map under the current
    // tab's key, so levels left from another tab would end up there.
    mKeptLevels = KeptLevels(mTab);
}

void BigMapSearchView::OnTabChanged(int32_t tab) {
    // A negative index isn't a tab and must not replace the kept one.
    if (tab < 0) return;
    UserDefaultSecured::SetIntForKeyWithUserId(lastTabKey, tab);
    UserDefaultSecured::Flush();
    LoadTab(tab);
    ShowTab();
}

// The kind that he picked last, or the first one.
void BigMapSearchView::ShowTab() {
    const std::vector<Target>& list = mLists[mTab];
    auto current = std::ranges::find(list, mTargetKey, &Target::NameKey);
    if (current == list.end()) current = list.begin();
    // An empty list leaves no target; OnClickSearch then does nothing, and ShowLevels hides the
    // slider.
    mTarget = current == list.end() ? std::nullopt : std::optional(*current);
    if (mTarget) mTargetKey = mTarget->NameKey;
    ShowRows<BigMapSearchItem>(mTargets, list, [this](BigMapSearchItem& item, const Target& info) {
        // The target is copied into the callback, because the list can grow when events are added
        // while the rows are there.
        item.Binding(info, mTargetKey == info.NameKey, {this, [this, info] { OnClickTarget(info); }});
    });
    mTargets->ScrollToCellIndex(static_cast<int>(current - list.begin()));
    ShowLevels();
}

void BigMapSearchView::OnClickTarget(const Target& info) {
    mTarget = info;
    mTargetKey = info.NameKey;
    UserDefaultSecured::SetStringForKeyWithUserId(Format(lastTargetKey, mTab), mTargetKey);
    UserDefaultSecured::Flush();
    // The key must be set before this, as each row compares its own with it to show the selection
    // mark.
    mTargets->RefreshDisplay();
    ShowLevels();
}

void BigMapSearchView::ShowLevels() {
    mRewardBox->SetActive(mTab == Monsters);
    ShowNextWeather();
    // A choice of levels needs at least two: Strays have one and weather has none, so both go
    // without the slider.
    const bool hasLevels = mTarget && mTarget->MaxLevel >= 2 && mTarget->SearchItemType != EnumTileType::WorldBoss;
    mLevelRow->SetActive(hasLevels);
    const int32_t lowest = hasLevels ? mTarget->MinLevel : 1, highest = hasLevels ? mTarget->MaxLevel : 1;
    const int32_t* storedLevel = mKeptLevels.Find(mTargetKey);
    mHighestLevelText->SetText(Format("/{0}", highest));
    // The kept level is fitted to the range: 9 for wood, which has 1 to 8, becomes 8. The pointer
    // is null if nothing was kept, and then the lowest level is taken.
    const int32_t level = hasLevels && storedLevel ? std::clamp(*storedLevel, lowest, highest) : lowest;
    // Set silently, since showing a level isn't a choice of the player and must not be written to
    // the preferences. The text is therefore set by hand.
    mSlider->SetSilently(lowest, highest, level);
    mSlider->SetText(std::to_string(level));
}

void BigMapSearchView::OnLevelChanged(int32_t level) {
    // The levels of a tab share one string, so a change writes all of them again, in the form that
    // KeptLevels reads.
    mKeptLevels.Set(mTargetKey, level);
    std::string levels;
    for (const auto& [target, storedLevel] : mKeptLevels) levels += Format("{0},{1}|", target, storedLevel);
    UserDefaultSecured::SetStringForKeyWithUserId(Format(levelsKey, mTab), levels);
    UserDefaultSecured::Flush();
}

// ---- searching ----

void BigMapSearchView::OnClickSearch() {
    if (!mTarget) return;
    const Target& info = *mTarget;
    // The boss has a request of its own, which takes no level.
    if (info.SearchItemType == EnumTileType::WorldBoss)
        return HuntsToday().RequestWorldBossPlace({this, &BigMapSearchView::ShowFound});
    // Weather is searched with level 0, although the hidden slider stands at 1. Other targets
    // without a choice of levels, such as Strays, send that 1.
    HuntsToday().RequestPlaceOf(info, mTab == Weather ? 0 : mSlider->Value(), {this, &BigMapSearchView::ShowFound});
}

void BigMapSearchView::ShowFound(int64_t locationId) {
    const RapidVector2Int place = WorldMapSpec::LocationIdToLogicPosition(locationId);
    SearchedMap().NavigateController().NavigateToLogicPosition(place.x, place.y, /*autoClick=*/false, nullptr);
    // From here on only the location and the map's controllers are used, none of the view's
    // members, so nothing depends on the view once it is closed.
    CloseAlert();
    SearchedMap().TileOperationController().CurrentMonsterSearchResult = place;
    SearchedMap().GuideController().ShowGuidHand(locationId);
}

// ---- the box for the day's hunts ----

void BigMapSearchView::ShowHunts() {
    const bool isTaken = HuntsToday().MonsterRewardStatus.Value();
    mLampRow->SetActive(!isTaken);
    mRewardTimeText->SetActive(isTaken);
    // Once the reward is taken, a countdown to the next day stands in place of the lamps, which
    // needn't be updated.
    if (isTaken) return mRewardTimeText->Until(TimeHelper::GetTomorrowTimeInSec());
    // Lamps are lit from the first one on: after 3 hunts, those with index 0 to 2. More hunts than
    // lamps just light all of them.
    for (int32_t i = 0; i < std::ssize(mLamps); ++i)
        mLamps[i]->SetSprite(
            SpriteCollectionManager::GetSprite(i < HuntsToday().CurrentAttackMonsterNumber.Value() ? lampOn : lampOff));
}

void BigMapSearchView::OnClickMonsterReward() {
    if (HuntsToday().MonsterRewardStatus.Value())
        ToastOf("rts_box_ontheway");
    else
        FindMonsterRewardView::Open();
}

// Runs each second and whenever levels are shown, on every tab; outside the weather tab it only
// hides the text. The same happens when the next weather is due, so that no time of 0 or less is
// displayed.
void BigMapSearchView::ShowNextWeather() {
    const int64_t secondsLeft = WeatherNow().GetNextWeatherBuffTime() - TimeHelper::GetWorldTimestampInSec();
    const bool isShown = mTab == Weather && secondsLeft > 0;
    mWeatherTime->SetActive(isShown);
    if (isShown)
        mWeatherTime->SetText(Lang::GetString("weather16") +  // "Next weather in "
                              TimeHelper::GetFullTimeStringBySeconds(static_cast<int32_t>(secondsLeft)));
}
