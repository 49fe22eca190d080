/*
 * Shows the current floor of the strike-back and leads from it into fights. ShowView picks one of
 * three states: a floor just won, all floors won, or a floor to fight on. A win plays an effect
 * under an input mask, then a curtain closes and ShowView runs again for the next state. The page
 * draws its data from StrikeBacks(), and a message asks for new data after the renewal time.
 */
#include "battle/modes/strikeback/RTSJointAttackView.h"

#include "activities/battles/strikeback/RTSStrikeBackHardActivity.h"
#include "activities/common/AskForNext.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "app/specs/GameHelpSpec.h"
#include "app/specs/SmallSpecs.h"
#include "battle/campaign/RTSZoneLayer.h"
#include "battle/campaign/ZoneMessages.h"
#include "battle/campaign/views/ClimbTowerBubbles.h"
#include "battle/modes/strikeback/BehindCurtain.h"
#include "battle/modes/strikeback/RTSHardStrikeBackContainer.h"
#include "battle/modes/strikeback/RTSJointUpHeroView.h"
#include "battle/modes/strikeback/RTSStrikeBackContainer.h"
#include "battle/modes/strikeback/RTSStrikeBackMainView.h"
#include "engine/core/Random.h"
#include "engine/reactive/MessageBroker.h"
#include "engine/time/Timer.h"
#include "progression/tutorial/GuideProvider.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/items/ItemPresenter.h"

namespace {

constexpr int32_t jointHelp = 45233;

}  // namespace

void RTSJointAttackView::OnBind(Binder& node) {
    node("m_nodeTitle/mBtnTip", [] { GameHelpSpec::ShowSingleFAQByHelpLinkId(jointHelp); });
    node("m_nodeTitle/m_lblFloor", mFloor)("m_nodeTitle/mBtnRank", [] { RTSStrikeBackRankList::Open(); });
    node("mContentNode", mFloorPart)("mContentNode/mTouchNode", &RTSJointAttackView::CloseBubble);
    // The index given to OnLevel counts from 0, as in mLevels, while the positions of the level
    // data count from 1. The methods below convert between the two.
    node("mContentNode/mNodeLevel{0}", mLevels, RTSStrikeBackContainer::RTS_JOINT_LEVELS, &RTSJointAttackView::OnLevel);
    node("mContentNode/mNodeLevel{0}/Label", mLabels, RTSStrikeBackContainer::RTS_JOINT_LEVELS);
    node("m_lblMaxLevelDesc", mAllWonText)("m_lblMaxLevelDesc2", mSecretWarHint);
    node("mBtnTroops", mSecretWarButton, &RTSJointAttackView::OnSecretWar);
    node("m_layerUpHeros/m_lblUpHeroTitle", mStrongHeroesTitle)("m_layerUpHeros/m_stackHero", mStrongHeroes);
}

void RTSJointAttackView::OnInitializeComponent() {
    mFloor->Write = &TimeSpec::SecondsToTimeString;
    // These parts belong to the state in which all floors are won; ShowAllPassed turns them on
    // again.
    mSecretWarButton->SetActive(false);
    mAllWonText->SetActive(false);
    mSecretWarHint->SetActive(false);
    ShowView();
}

void RTSJointAttackView::OnShow() { StrikeBacks()->EnterView = true; }

void RTSJointAttackView::OnDestroy() {
    // If the page goes away during the victory, GoToNextFloor can't finish its work, and the mask
    // would go on blocking input.
    if (mIsShowingVictory) GuideProvider::CloseEmptyMask();
    if (StrikeBacks()) StrikeBacks()->EnterView = false;
    UIItem::OnDestroy();
}

void RTSJointAttackView::ShowView() {
    for (const Ref<StyledText>& label : mLabels) label->SetActive(false);
    // Reading the win also clears it, so the second call, from GoToNextFloor, goes on to the new
    // floor instead of showing the victory again.
    if (std::exchange(StrikeBacks()->AttackContext.Win, false)) return ShowWonFloor();
    if (StrikeBacks()->Floor == -1)
        ShowAllPassed();
    else
        ShowFloor();
}

// ---- a floor is won ----

// Soon after the time is up, when the server has surely renewed them, the page asks for the floors. It does so once:
// the reply builds it anew, and closes what he has opened over a level. The text may show how long that is.
void RTSJointAttackView::ShowUntilRenewal(const std::string& text) {
    constexpr float firstSecond = 1, lastSecond = 10;  // not all players ask in the same second
    Ptr<ActivityInfo> event = GetActivityInfoByType(EnumActivityEventType::kEventTypeRTS_StrikeBack);
    const int64_t renewal = event ? event->RefreshTime : 0;
    const auto ask = [] { MessageBroker::Publish(StrikeBackRefreshView()); };
    const auto askSoon = [this, ask] { mRenewalTimer = Timer::After(Random::Range(firstSecond, lastSecond), ask); };
    mFloor->Pattern = text;
    // No request follows if the event is unknown or the renewal doesn't come before its end.
    // Otherwise the page asks 1 to 10 seconds after the renewal.
    mFloor->Until(renewal, event && ComesBeforeEnd(renewal, event->EndTime) ? Callback<>(this, askSoon) : nullptr);
}

void RTSJointAttackView::ShowFloorAndRenewal(int32_t floor) {
    // The text is filled in two steps. For floor 3 the "{0}" passed as second value turns it into
    // "Floor 3. Renews in {0}", and the countdown then puts the time into that place.
    ShowUntilRenewal(Lang::GetString("RTSJoint_CurrentLevel", floor, "{0}"));  // "Floor {0}. Renews in {1}"
}

void RTSJointAttackView::ShowWonFloor() {
    constexpr double seconds = 2.3;
    mIsShowingVictory = true;
    GuideProvider::ShowEmptyMask();
    // The floor comes from the saved context, because StrikeBacks()->Floor is the one to be shown
    // next.
    const StrikeBackAttackContext& won = StrikeBacks()->AttackContext;
    ShowFloorAndRenewal(won.Floor);
    ShowStrongHeroes();
    // ClickPos counts from 1, so 3 gives index 2. The clamp keeps a position outside the floor,
    // such as 0, on an existing node.
    const int32_t place = std::clamp(won.ClickPos - 1, 0, RTSStrikeBackContainer::RTS_JOINT_LEVELS - 1);
    CreateStandaloneEffect(AssetBundleLocator::CreateWithFix("uieffects/prefab/itemcubeeff.assetbundle"), "",
                           mLevels[place], seconds);
    // The wait is as long as the effect, so the curtain closes when the effect is over.
    mVictoryTimer = Timer::After(seconds, {this, &RTSJointAttackView::GoToNextFloor});
}

void RTSJointAttackView::GoToNextFloor() {
    // The number is copied now, since the toast comes after the curtain has opened, when the
    // context may have changed and the page may be gone.
    const int32_t floor = StrikeBacks()->AttackContext.Floor;
    const auto showNext = [this] {
        // The flag is cleared along with the mask, so OnDestroy won't close the mask a second
        // time.
        mIsShowingVictory = false;
        GuideProvider::CloseEmptyMask();
        ShowView();
    };
    BehindCurtain({this, showNext}, [floor] { ToastOf("RTSJoint_Toast", floor); });  // "Floor {0} is won!"
}

// ---- the floor ----

void RTSJointAttackView::ShowAllPassed() {
    const auto show = [](StyledText& label, const char* key) {
        label.SetActive(true);
        label.SetText(Lang::GetString(key));
    };
    mFloorPart->SetActive(false);
    ShowUntilRenewal(Lang::GetString("RTSJoint_maxlevel_passed"));  // "All floors are won"
    show(*mAllWonText, "RTSJoint_maxlevel_passed2");                // "Nobody is left here to strike back at."
    const auto hard = GetActivity<StrikeBack::RTSStrikeBackHardActivity>();
    // The secret war is offered once its activity exists and has received its initial data; until
    // then the page just says that all is won.
    if (!hard || !hard->Info.IsParsedWithInit) return;
    mSecretWarButton->SetActive(true);
    mSecretWarButton->SetButtonText(Lang::GetString("maze_2"));  // "Secret war"
    show(*mSecretWarHint, "maze_1");                             // "You can go on with one troop, in the secret..."
}

void RTSJointAttackView::ShowFloor() {
    for (int32_t pos = 1; pos <= RTSStrikeBackContainer::RTS_JOINT_LEVELS; ++pos) {
        Ptr<StrikeBackLevelData> level = StrikeBacks()->GetGameLevelData(pos);
        const Ref<StyledText>& label = mLabels[pos - 1];
        // A position without level data keeps its label hidden.
        label->SetActive(level != nullptr);
        if (level) label->SetText(Format("Lv.{0}", level->GameLevelData->Level));
    }
    ShowFloorAndRenewal(StrikeBacks()->Floor);
    ShowStrongHeroes();
}

void RTSJointAttackView::ShowStrongHeroes() {
    const HeroCards& heroes = StrikeBacks()->UpHeroDatas;
    mStrongHeroesTitle->SetText(heroes.empty() ? "" : Lang::GetString("strikeUpHeroTitle"));
    ShowItems<ItemPresenter>(mStrongHeroes, heroes, [](ItemPresenter& card, const Ref<HeroCardInfo>& hero) {
        constexpr float cardSize = 96;
        card.SetContext(hero);
        card.SetContextScaleSize({cardSize, cardSize});
        card.SetClickListener([](Ptr<ItemPresenter>) { OpenAlert<RTSJointUpHeroView>(); });
    });
}

void RTSJointAttackView::OnLevel(int32_t index) {
    using Bubble = ClimbTowerAttackBubble;
    // The old bubble goes first, so there is at most one, and a tap on a place without a level
    // still closes it.
    CloseBubble();
    Ptr<StrikeBackLevelData> level = StrikeBacks()->GetGameLevelData(index + 1);
    if (!level) return;
    const RTSDynamicGameLevelData& data = *level->GameLevelData;
    mBubble = AddSubitemToNode<Bubble>(mFloorPart);
    mBubble->Root()->SetPosition(mLevels[index]->Position());
    mBubble->Launch({data.Id, data.Pos, EnumRTSGameType::RTS_JOINT_ATTACK, data.Level});
    // Two levels stand above the other two. Under the lower ones there is no room for its buttons.
    const bool isRight = index % 2 == 1, isUpper = index < 2;
    // Index 1 gives Right and Up, index 2 gives Left and Down.
    mBubble->ManualAdjust(isRight ? Bubble::EnumHorizontalAdjust::Right : Bubble::EnumHorizontalAdjust::Left,
                          isUpper ? Bubble::EnumVerticalAdjust::Up : Bubble::EnumVerticalAdjust::Down);
    StrikeBacks()->SaveContext(index + 1);
}

void RTSJointAttackView::CloseBubble() {
    // mBubble is emptied before the item is destroyed, so calling this again, or with no bubble
    // open, does nothing.
    if (const Ref<ClimbTowerAttackBubble> bubble = std::exchange(mBubble, nullptr)) DestoryItem(bubble);
}

void RTSJointAttackView::OnSecretWar() {
    StrikeBacks()->EnterView = false;  // only his own heroes can go into the secret war
    RTSZoneLayer::Find()->HardStrikeBackContainer->OpenTroopsConfigView();
}
