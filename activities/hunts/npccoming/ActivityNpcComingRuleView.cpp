/*
 * Shows one boss at a time in a layout that three share: its rules, buttons to its places on the
 * map and, while it has none, when it returns. SetData hides what the boss doesn't use and hands
 * over to the method for that boss. The first two look up places by the level of the player's main
 * building, while the third has one place for everybody. The view subscribes to no data, so its
 * owner must call SetData again after each change, including the one that follows the request at
 * the end of a countdown.
 */
#include "activities/hunts/npccoming/ActivityNpcComingRuleView.h"

#include "activities/common/AskForNext.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/hunts/npccoming/ActivityNpcComingView.h"
#include "app/specs/GameHelpSpec.h"
#include "app/specs/SmallSpecs.h"
#include "city/buildings/BuildingSystem.h"
#include "config/combat/MonsterTables.h"
#include "engine/time/DateTime.h"
#include "progression/quests/jumps/QuestJumpers.h"
#include "ui/ViewParts.h"
#include "ui/alerts/UIAlertBody.h"
#include "ui/bars/UIActionBarBaseView.h"
#include "ui/items/ItemCards.h"
#include "ui/richtext/AsTyped.h"
#include "worldmap/core/WorldMapSpec.h"

namespace NpcComings {

namespace {

// The bosses know main buildings up to this level; higher ones count as this.
constexpr int32_t highestLevel = 30;

const char* PosterOf(ActivityNpcComingViewType boss) {
    switch (boss) {
        case ActivityNpcComingViewType::FirstBoss: return "BG_activity_DevelopersComing_X";
        case ActivityNpcComingViewType::SecondBoss: return "BG_activity_DevelopersComing_2";
        default: return "BG_activity_DevelopersComing_3";
    }
}

// Both ends of a row belong to it, and the first row that fits wins. A level that no row covers
// gets power level 1 with the range 0 to 30.
Npc_Coming_DifficultyConfigLine DifficultyFor(int32_t mainLevel) {
    for (const auto& row : Npc_Coming_DifficultyConfig::DataList())
        if (row.Min <= mainLevel && mainLevel <= row.Max) return row;
    return {.Powerlevel = 1, .Min = 0, .Max = highestLevel};
}

// One of the players who hit a boss hardest, or a free place.
class ActivityNpcComingRecordCell : public UIItem {
public:
    void Binding(const Ref<TopModel>& top) {
        // An empty Uid marks a place nobody holds yet: the head is hidden and a text stands in for
        // the name.
        const bool isHeld = !top->Uid.empty();
        mPlayerHead->SetActive(isHeld);
        if (isHeld) mPlayerHead->SetPlayerInfo(top->Uid, top->PicVer);
        mPlayerName->SetText(isHeld ? AsTyped(WorldMapSpec::GetFormattedPlayerNameFlat(top->Abbr, top->Name))
                                    : Lang::GetString("npc_coming_free_place"));
        // Set even without a reward, so that a cell bound a second time doesn't keep the earlier
        // card.
        mReward->SetRewards(top->Reward ? ItemPresenterInfoList{top->Reward} : ItemPresenterInfoList());
    }

private:
    void OnBind(Binder& node) override {
        node("PlayerHead", mPlayerHead)("PlayerName", mPlayerName)("mNodeItem", mReward);
    }

    Ref<UIPlayerHead> mPlayerHead;
    Ref<StyledText> mPlayerName;
    Ref<RewardCardRow> mReward;
};

class ActivityNpcComingRecordView : public UIAlertBody {
public:
    static void Open(const RefList<TopModel>& tops) {
        // The alert has to exist before its rows are filled, because mFighters belongs to it.
        const auto view = OpenAlert<ActivityNpcComingRecordView>();
        view->Alert()->SetClickBGClose(true);
        view->ShowRows<ActivityNpcComingRecordCell>(view->mFighters, tops);
    }

private:
    void OnBind(Binder& node) override { node("TableView", mFighters); }

    Ref<TableView> mFighters;
};

class ActivityNpcComingRewordPoolView : public UIActionBarBaseView {
public:
    static void Open(const Npc3Model& boss) {
        const auto view = UIManager::CreateActionBarView<ActivityNpcComingRewordPoolView>();
        // Kept because the help text names this number, and the player may open it long after Open
        // has returned.
        view->mRewardCount = boss.Rc;
        view->mRewards->SetRewards(boss.Rewards, /*side=*/112);
    }

private:
    void OnCreateProvider() override {
        // "The marshal's treasure"
        SetActionBar(EProviderType::TITLE_BACK_HELP_NORMALBG_MUTEX, Lang::GetString(163486));
    }
    // "When the marshal has fallen, {0} of these are given to those who..."
    void OnCLickedHelpItem() override { GameHelpSpec::ShowHelpTips(Lang::GetString(163487, mRewardCount)); }
    void OnBind(Binder& node) override { node("Scroll/Viewport/Content/Rewards", mRewards); }

    int32_t mRewardCount = 0;
    Ref<RewardCardRow> mRewards;
};

}  // namespace

// The level is read once, when the view is made, and capped: 34 becomes 30, while 12 stays 12.
// Without the cap a higher level might match no row or place.
ActivityNpcComingRuleView::ActivityNpcComingRuleView()
    : mActivity(GetActivity<NpcComingActivity>()), mMainLevel(std::min(BaseLevel(), highestLevel)) {}

void ActivityNpcComingRuleView::OnBind(Binder& node) {
    // The buttons and their texts are bound with the same count, so one index serves both, and
    // GoTo gets that index too.
    constexpr size_t places = 5;
    node("Info/mSprHotPoster", mPoster)("Info/Texts/mLblRemainingAttacks", mAttacksLeft);
    node("Info/Texts/mBtnHonoraryAward", &ActivityNpcComingRuleView::ShowAward);
    node("Info/Texts/mLayerDifficulty", mDifficultyPart)("Info/Texts/mLayerDifficulty/mLblDifficulty", mDifficulty);
    node("Info/Texts/mLayerDifficulty/mLblCondition", mLevels);
    node("mPanelPos", mPlacePart)("mPanelPos/mLblNpcPoint{0}", mPlaceButtons, places, &ActivityNpcComingRuleView::GoTo);
    node("mPanelPos/mLblNpcPoint{0}/Text", mCoordinates, places);
    node("mLblRefreshTime", mReturnTimeLeft)("mLblRuleDetail", mRules);
}

void ActivityNpcComingRuleView::SetData(ActivityNpcComingViewType type) {
    using enum ActivityNpcComingViewType;
    const NpcComingInfoModel& model = mActivity->InfoModel;
    // Remembered for ShowAward, which runs later, at a click, and has to know whose rewards to
    // open.
    mType = type;
    // These parts are switched at every call, as the same view passes from boss to boss and would
    // otherwise keep those of the last one.
    mAttacksLeft->SetActive(type == SecondBoss);
    mDifficultyPart->SetActive(type != ThirdBoss);
    mPoster->SetHotImageId(PosterOf(type));
    switch (type) {
        case FirstBoss: return ShowFirstBoss(model.Npc);
        case SecondBoss: return ShowSecondBoss(model.Npc2);
        default: return ShowThirdBoss(model.Npc3);
    }
}

void ActivityNpcComingRuleView::ShowFirstBoss(const NpcModel& boss) {
    mRules->SetText(Lang::GetString("developers_coming_rules", boss.NpcValue1, boss.NpcValue2));
    ShowDifficulty();
    ShowPlacesForLevel(boss);
}

void ActivityNpcComingRuleView::ShowSecondBoss(const NpcModel& boss) {
    // The level is a multiple of the first boss's. The server tells neither, so change both together with its rules.
    constexpr float hoursUntilBack = 0.5f, levelFactor = 2;
    mAttacksLeft->SetText(Lang::GetString("remaining_attack_time", mActivity->Info.NPC2RemainingAttacks));
    mRules->SetText(Lang::GetString(163541, hoursUntilBack, levelFactor));  // "The number of attacks on the..."
    ShowDifficulty();
    ShowPlacesForLevel(boss);
}

void ActivityNpcComingRuleView::ShowDifficulty() {
    const Npc_Coming_DifficultyConfigLine shown = DifficultyFor(mMainLevel);
    // The name of the difficulty is looked up by a key built from the number: 3 gives
    // "powerlevel_3". The levels shown next to it are the range of the row, not the player's own
    // level.
    mDifficulty->SetText(Lang::GetString(Format("powerlevel_{0}", shown.Powerlevel)));
    mLevels->SetText(Lang::GetString(161839, shown.Min, shown.Max));  // "for Command Centre levels {0} to {1}"
}

// ---- where they are ----

void ActivityNpcComingRuleView::ShowPlacesForLevel(const NpcModel& boss) {
    // There are three outcomes: buttons if the boss has places for this level, else a countdown if
    // its return is known, else a fixed text.
    ShowPlaces(boss.PlayerSuitPlaces(mMainLevel));
    mReturnTimeLeft->SetActive(mPlaces.empty());
    // Stopped as well as hidden, so that a countdown left from another boss doesn't run on and ask
    // the server.
    if (!mPlaces.empty()) return mReturnTimeLeft->Stop();
    if (const Ptr<NpcComingRefreshInfo> next = boss.GetPlayerSuitRefreshInfo(mMainLevel)) return ShowReturn(next->Nrt);
    mReturnTimeLeft->SetText(Lang::GetString("162248NPC"));  // "They will be back soon."
}

void ActivityNpcComingRuleView::ShowThirdBoss(const Npc3Model& boss) {
    constexpr int32_t hour = 3600;
    // Rf is in seconds. Whole hours are written without a fraction, so 7200 gives "2"; others get
    // up to two decimals, so 5400 gives "1.5".
    const std::string hours =
        boss.Rf % hour == 0 ? std::to_string(boss.Rf / hour) : Format("{0:0.##}", static_cast<double>(boss.Rf) / hour);
    mRules->SetText(Lang::GetString(163491, boss.Dr, boss.Rc, hours));  // "The marshal has {0}..."
    // An empty list hides the buttons. If the boss is there but its place is unknown, the label
    // below is hidden too, and the rules are all that is left.
    ShowPlaces(!boss.IsAway() && boss.IsPlaceKnown() ? std::vector{boss.P} : std::vector<int64_t>());
    mReturnTimeLeft->SetActive(boss.IsAway());
    if (!boss.IsAway()) return mReturnTimeLeft->Stop();
    // While the boss is away, a known place means that the time of its return can be counted down;
    // otherwise a text says that nobody knows.
    if (boss.IsPlaceKnown()) return ShowReturn(boss.Nrf);
    mReturnTimeLeft->SetText(Lang::GetString(163554));  // "Nobody knows where the marshal is."
}

void ActivityNpcComingRuleView::ShowPlaces(const std::vector<int64_t>& places) {
    // Kept in the order of the buttons, because GoTo finds the place by the index of the button
    // pressed.
    mPlaces = places;
    mPlacePart->SetActive(!places.empty());
    for (size_t i = 0; i < mPlaceButtons.size(); ++i) {
        mPlaceButtons[i]->SetActive(i < places.size());
        // Stops short of reading past the end of the list. With two places, buttons 0 and 1 are
        // filled and 2 to 4 stay hidden; places beyond the fifth get no button.
        if (i >= places.size()) continue;
        const RapidVector2Int place = WorldMapSpec::LocationIdToLogicPosition(places[i]);
        mCoordinates[i]->SetText(Format("({0},{1})", place.x, place.y));
    }
}

// In the last minutes it only says "soon". At the end, the server is asked where the boss stands.
void ActivityNpcComingRuleView::ShowReturn(int64_t worldTimeInMilliSec) {
    constexpr int32_t lastSeconds = 300;
    // At 301 seconds the time is still written, at 300 the text is just "soon", and from 0 on it
    // is empty.
    mReturnTimeLeft->Write = [](int32_t left) {
        if (left <= 0) return std::string();
        const std::string soon = Lang::GetString(163492);  // "Back soon"
        return left > lastSeconds ? soon + ": " + TimeSpec::SecondsToTimeString(left) : soon;
    };
    // Rounded up: a moment before its return, the reply would still be the old one.
    const int64_t returnTime = (worldTimeInMilliSec + DateTime::Second - 1) / DateTime::Second;
    // Both times are given in seconds, so the end of the event is divided as well.
    AskForNext(*mReturnTimeLeft, returnTime, mActivity->Info.ActEndTime / DateTime::Second,
               {mActivity, [activity = mActivity.Raw()] { activity->SendGetActivityDetailCommand(); }});
}

// The tab of the rewards doesn't set a new time, so the label would ask again and again.
void ActivityNpcComingRuleView::OnHide() { mReturnTimeLeft->Stop(); }

void ActivityNpcComingRuleView::GoTo(int index) {
    if (index >= std::ssize(mPlaces)) return;
    // Copied before the windows close, since this view and its list may not outlive that.
    const int64_t place = mPlaces[index];
    UIManager::BackToUIMain();
    PresentKingdomJumper(place).Goto();
}

void ActivityNpcComingRuleView::ShowAward() {
    const NpcComingInfoModel& model = mActivity->InfoModel;
    // The first two bosses open the list of their top fighters; the third opens the pool its
    // rewards are drawn from.
    switch (mType) {
        case ActivityNpcComingViewType::FirstBoss: return ActivityNpcComingRecordView::Open(model.Npc.Tops);
        case ActivityNpcComingViewType::SecondBoss: return ActivityNpcComingRecordView::Open(model.Npc2.Tops);
        default: return ActivityNpcComingRewordPoolView::Open(model.Npc3);
    }
}

}  // namespace NpcComings
