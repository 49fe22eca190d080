/*
 * Turns one formation that the player is putting together into figures, and leads on to sending or
 * saving it. ShowFormation creates a FormationContext which this screen shares with the hero,
 * plane and army parts; changes come back through the context's observables, and Watch connects
 * those to the Show methods. The target's tile type, or the fact that a formation is being edited,
 * sets mMarchViewType, and that decides which rows and texts appear, so one of the two LayOut
 * methods has to run before the figures are drawn.
 */
#include "heroes/formation/HeroMarchViewV2.h"

#include "app/specs/GameHelpSpec.h"
#include "app/specs/ResourceSpec.h"
#include "app/specs/SmallSpecs.h"
#include "city/buildings/BuildingSystem.h"
#include "city/items/ItemSystem.h"
#include "city/troops/formations/FormationContext.h"
#include "city/troops/formations/FormationSources.h"
#include "config/combat/HeroTables.h"
#include "config/types/GuideTarget.h"
#include "effects/status/BuffSystem.h"
#include "effects/status/BuffSystemDataController.h"
#include "engine/reactive/MessageBroker.h"
#include "engine/time/Timer.h"
#include "heroes/formation/FormationParts.h"
#include "player/PlayerSystem.h"
#include "player/models/WorldInfoDataProvider.h"
#include "ui/ViewParts.h"
#include "ui/effects/ImageExtension.h"
#include "worldmap/core/WorldMapDataController.h"
#include "worldmap/marches/control/WorldMapMassMarchController.h"

namespace {

// The bar has four buttons, and the first two of them need no extra slots. Formations from the
// fifth on go into a list that opens from base level 8.
constexpr int32_t basicSlots = 2, slotsInTheBar = 4, moreSlotsFromLevel = 8;

// Groups tile types by the rows that the screen shows for them. A tile type that isn't listed
// becomes None, which hides the stamina, load and monster tip rows, so a new type has to be added
// here to get them.
EnumMarchViewType MarchViewTypeOf(EnumTileType target) {
    using enum EnumTileType;
    // clang-format off
    switch (target) {
        // These targets share the load row with the resource ones, but ShowLoad then gives a
        // single total for them without the split into basic and bonus.
        case Empty: case City: case Throne: case AllianceArea: case AllianceWeapon: case NpcComing: case SmallThrone:
        case AllianceCrossDefend: case CrossDefend: case AlienDefendWall: case SPRING_FESTIVAL_ACTIVE_TENT:
        case TOY_SOLDIER_HQ_TRANSFER: case NATIONAL_WAR_FLAG: case NATIONAL_WAR_MAIN_FLAG: case NATIONAL_WAR_BUILD:
            return EnumMarchViewType::Player;
        case Resource: case SuperMine: case NEWYEAR_WISH_FINAL_RESOURCE:
            return EnumMarchViewType::Resource;
        case FieldMonster:
            return EnumMarchViewType::Monster;
        case WorldBoss: case LargeMonster: case ChristmasBoss: case AlienDefendCenter: case ElfGiftWorldType:
        case WEATHER_STONE: case NEWYEAR_WISH_MONSTER:
            return EnumMarchViewType::BigMonster;
        case AllianceBigBoss:
            return EnumMarchViewType::Boss;
        default:
            return EnumMarchViewType::None;
    }
    // clang-format on
}

class FormationChooseBtn : public UIItem {
public:
    // The index counts from 1 and is both shown and handed back: 5 gives a button that ends in "5"
    // and calls the listener with 5.
    void BindFormation(int32_t index, Callback<int32_t> listener) {
        mFormationIndex = index;
        mOnChosen = std::move(listener);
        mButton->SetButtonText(Format("{0} {1}", Lang::GetString(137663), index));  // "Formation"
    }

private:
    void OnBind(Binder& node) override {
        // The members are read when the button is pressed, so this binding may be made before
        // BindFormation has filled them.
        node("FormationText", mButton, [this] { mOnChosen(mFormationIndex); });
    }

    Ref<StyledButton> mButton;
    int32_t mFormationIndex = 0;
    Callback<int32_t> mOnChosen;
};

}  // namespace

void HeroMarchViewV2::Open(const Ref<MarchParams>& param) {
    UIManager::CreateActionBarView<HeroMarchViewV2>()->ShowFormation(param);
}

// Goes through the context, so it may be called only after ShowFormation has created and
// initialised that.
const MarchParams& HeroMarchViewV2::Param() const { return *mFormationContext->MarchParam; }

void HeroMarchViewV2::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString(105150));  // "March"
}

void HeroMarchViewV2::OnBind(Binder& node) {
    node("TopBar/m_lblPower", mPower);
    node("TopBar/HorizontalLayoutGroup", mSlots);
    // Places count from 0 and formations from 1: the button at place 0 picks formation 1, the one
    // at place 3 formation 4. The list behind the "more" button goes on from 5.
    node("TopBar/HorizontalLayoutGroup/Formation{0}Button", mSlotButtons, slotsInTheBar,
         [this](int place) { OnFormation(place + 1); });
    node("TopBar/HorizontalLayoutGroup/FormationButton", mMoreButton,
         [this] { mMoreFormations->SetActive(!mMoreFormations->IsActive()); });
    node("MoreFormationNode", mMoreFormations);
    node("mLblTips", mAcceptedTroops);
    node("FormationParts/Heroes", mFormationPartHero);
    node("FormationParts/Plane", mFormationPartPlane);
    node("FormationParts/Army", mFormationPartArmy);

    node("BottomBar/ArmyNumberLayout/Current", mSoldierCount);
    node("BottomBar/ArmyNumberLayout/Max", mCap);
    // The new capacity isn't read here. Using such an item raises a BuffAddOrUpdateEvent, which
    // Watch answers by having the context work out the cap again.
    node("BottomBar/ArmyNumberLayout/AddButton", mAddCapButton,
         [] { Systems().Buff()->ShowUseItemStatusView(EnumItemStatusType::DeploymentCapacityUp); });
    node("BottomBar/TiliLayout", mStaminaLayout);
    node("BottomBar/TiliLayout/Stamina", mStamina);
    node("BottomBar/TiliLayout/Times", mStaminaTimes);
    node("BottomBar/TiliLayout/AddButton", [] { Systems().Item()->ShowUsePowerToolView(); });
    node("BottomBar/ResouceLayout", mResourceLayout);
    node("BottomBar/ResouceLayout/Icon", mLoadIcon);
    node("BottomBar/ResouceLayout/Number", mLoad);
    node("BottomBar/ResouceLayout/Bonus", mLoadBonus);
    node("BottomBar/ResouceLayout/TipButton", mResourceTip,
         [] { GameHelpSpec::ShowHelpTips(Lang::GetString(102194)); });  // "Your troops bring back as much as they..."
    node("BottomBar/MonsterTipLayout", mMonsterTipLayout);
    node("BottomBar/MonsterTipLayout/QuestionButton", [] {
        // "{0}: what a monster drops when you...". A skill has this name, too, but no hero in our tables has that
        // skill.
        GameHelpSpec::ShowHelpTips(Lang::GetString("randombag_desc", Lang::GetString("skillname_FieldMonsterDrop")));
    });

    node("Bottom/MarchButtonRect", mMarchFooter);
    // The label names what a press would do next, so it is drawn again as soon as the selection
    // has changed.
    node("Bottom/MarchButtonRect/LeftButton", mFastSelectButton, [this] {
        mFormationContext->AutoSelect();
        ShowFastSelect();
    });
    node("Bottom/MarchButtonRect/RightButton", mMarchButton, &HeroMarchViewV2::OnMarch);
    node("Bottom/EditFormationButtonRect", mEditFooter);
    node("Bottom/EditFormationButtonRect/SaveOnlyHeroButton", mSaveOnlyHero,
         [this] { mFormationContext->SaveFormation(/*isOnlySaveHero=*/true); });
    node("Bottom/EditFormationButtonRect/SaveButton", mSaveButton, &HeroMarchViewV2::OnSave);
}

void HeroMarchViewV2::OnInitGuideObjIdentify() {
    using enum Idientify_Index_Enum;
    mGuide.AddIdentify(mMarchButton->GetNode(), {Heromarchview_8010000, Heromarchview_7231000});
}

void HeroMarchViewV2::OnShow() {
    UIActionBarBaseView::OnShow();
    // If this comes before ShowFormation, the view type is still None, and ShowStamina returns
    // before it touches the context, which doesn't exist yet.
    ShowStamina();  // he may come back with more
}

// ---- its set-up ----

void HeroMarchViewV2::ShowFormation(const Ref<MarchParams>& param) {
    // The context has to be filled before the parts get it, because they and this screen all work
    // on the same one.
    mFormationContext = Make<FormationContext>();
    mFormationContext->InitWithMarchParam(param);
    // The name is copied, so it still tells who held the tile at the start if the tile changes
    // hands while the player is choosing. For a tile of a type without an owner it stays empty.
    if (const Ptr<HaveOwnerTileModel> owned = Cast<HaveOwnerTileModel>(param->DstTileModel))
        mOwnerAtOpening = owned->OwnerName;

    mFormationPartHero->InitWithContext(mFormationContext, *this);
    mFormationPartPlane->InitWithContext(mFormationContext);
    mFormationPartArmy->InitWithContext(mFormationContext);
    // The team for "Lone Wolves" is chosen before he is on its battlefield; marches are sent there.
    const bool fightsAlone = param->IsEditFormation ? param->IsSinglePVP : User().IsSinglePVP();
    mFormationPartHero->SetActive(!Formations::HidesHeroes());
    mFormationPartPlane->SetActive(!Formations::HidesPlanes() && !fightsAlone);

    // The order matters from here on. The layout sets mMarchViewType, which ShowAcceptedTroops
    // uses to choose its text and the handlers in Watch use to choose their figures. Power, cap
    // and march time get their texts solely from the subscriptions made in Watch.
    if (param->IsEditFormation)
        LayOutForEditing();
    else
        LayOutForMarch();
    ShowSlotButtons();
    ShowAcceptedTroops();
    ShowFastSelect();
    Watch();
}

void HeroMarchViewV2::LayOutForMarch() {
    using enum EnumMarchViewType;
    // A march without a target tile keeps the type None, and so has none of the three rows below.
    if (Param().DstTileModel) mMarchViewType = MarchViewTypeOf(Param().DstTileModel->TileType);
    mEditFooter->SetActive(false);
    mMarchButton->SetSpriteName("icon_troop_time");
    // The same two types as in the check at the top of ShowStamina. If one of these places changes
    // without the other, the row is shown unfilled or filled while hidden.
    mStaminaLayout->SetActive(mMarchViewType == Monster || mMarchViewType == BigMonster);
    mResourceLayout->SetActive(mMarchViewType == Player || mMarchViewType == Resource);
    mMonsterTipLayout->SetActive(mMarchViewType == Monster && !Formations::HidesHeroes());

    const EnumMarchMethodType method = Param().MarchMethod;
    // Other kinds of march keep the title from OnCreateProvider and the button's own label. A
    // rally or a reinforcement puts its name on both.
    if (method != EnumMarchMethodType::MethodUnion && method != EnumMarchMethodType::MethodYuanSolider) return;
    // "Reinforce"
    const std::string deed =
        method == EnumMarchMethodType::MethodUnion ? Lang::GetString("sience_Mass_name") : Lang::GetString(115176);
    ActionProvider->SetTitle(deed);
    mMarchButton->SetButtonLabelString(deed);
}

// The team of an event differs from a saved formation: it has no load row and no button to raise
// the cap, but it gets quick selection, and its heroes can't be saved alone.
void HeroMarchViewV2::LayOutForEditing() {
    const bool isTeam = Param().IsEventTeam();
    mMarchViewType = EnumMarchViewType::EditFormation;
    mResourceLayout->SetActive(!isTeam);
    mAddCapButton->SetActive(!isTeam);
    mMarchFooter->SetActive(isTeam);  // for its mFastSelectButton
    // It sits in the same footer as the quick select button, so it has to be hidden by itself when
    // that footer is shown.
    mMarchButton->SetActive(false);
    mSaveOnlyHero->SetActive(!isTeam && !Formations::HidesHeroes());

    if (Param().IsSinglePVP || Param().IsWorldArenaBattle) ActionProvider->SetTitle(Lang::GetString("ladder_troop"));
    // A team that is merely looked at can be neither saved nor refilled; ShowFastSelect checks the
    // same flag. This comes second so that its title replaces the one above when both conditions
    // hold.
    if (Param().IsWorldArenaView) {
        ActionProvider->SetTitle(Lang::GetString("worldarena_team_view"));
        mSaveButton->SetInteractable(false);
    }
}

// Offers the player's saved formations to start from. With 3 slots the bar shows three buttons;
// with 6 it shows four, and formations 5 and 6 go into the list if the base level allows it.
void HeroMarchViewV2::ShowSlotButtons() {
    // Hiding the group hides the "more" button too, since that is a child of it.
    if (Param().IsEditFormation || Param().IsEventTeam() || User().IsSinglePVP()) return mSlots->SetActive(false);
    constexpr int32_t maxSlots = 100;  // only against a wrong number from the server
    const int32_t count =
        std::min(Panels::Effects().GetAttributeValue(AttributeType::ADD_FORMATION, basicSlots), maxSlots);
    // Starts behind the basic slots, whose buttons are left as they are.
    for (int32_t place = basicSlots; place < slotsInTheBar; ++place) mSlotButtons[place]->SetActive(place < count);

    // Below the required level the bar still shows its four buttons, even when the count is
    // higher.
    const bool hasMore = count > slotsInTheBar && BaseLevel() >= moreSlotsFromLevel;
    mMoreButton->SetActive(hasMore);
    if (!hasMore) return;
    for (int32_t index = slotsInTheBar + 1; index <= count; ++index)
        AddSubitemToNode<FormationChooseBtn>(mMoreFormations)
            ->BindFormation(index, {this, &HeroMarchViewV2::OnFormation});
}

// Without a value there is no limit on troops to tell about, and the label is hidden. The sentence
// depends on mMarchViewType, so the layout must be done by now.
void HeroMarchViewV2::ShowAcceptedTroops() {
    const std::optional<std::string> names = TroopController::AcceptedTroopNames(Param().DstTileModel);
    mAcceptedTroops->SetActive(names.has_value());
    // "Only these troops can harm this monster: {0}", "Only these troops can attack it: {0}"
    const char* tip = mMarchViewType == EnumMarchViewType::Monster ? "killnian_7" : "alliance_boss_15";
    if (names) mAcceptedTroops->SetText(Lang::GetString(tip, *names));
}

// Called whenever the number of soldiers changes, since both the state of the button and its label
// depend on the present selection.
void HeroMarchViewV2::ShowFastSelect() {
    mFastSelectButton->SetInteractable(mFormationPartArmy->HasSoldiers() && !Param().IsWorldArenaView);
    // "Choose none", "Quick select"
    const char* deed = mFormationContext->DoesAutoSelectEmpty() ? "march_select_none" : "march_fast_select";
    mFastSelectButton->SetButtonText(Lang::GetString(deed));
}

// Ties the context's values to the texts. The subscriptions are added to Disposables(), so that
// they end with the screen and don't call into one that is gone.
void HeroMarchViewV2::Watch() {
    FormationContext& formation = *mFormationContext;
    formation.ArmyCountChangedObservable.Subscribe({this, &HeroMarchViewV2::ShowFastSelect}).AddTo(Disposables());
    // Takes a lambda as well as a pointer to a method for `show`, and pairs it with this screen.
    const auto watch = [this](const auto& figure, auto show) { figure.Subscribe({this, show}).AddTo(Disposables()); };
    watch(formation.CurrentTotalSoldierCount, [this](int32_t count) {
        // The slash belongs to this text, as the cap stands in a label of its own: 12500 gives
        // "12,500/". A negative count is shown as 0.
        mSoldierCount->SetText(Format("{0:N0}/", std::max(count, 0)));
        ImageExtension::SetGrayForUI(mMarchButton->StyleButton(), count < 1);  // a press says that nobody would go
        ShowFastSelect();
    });
    watch(formation.MaxTotalSoldierCountWithBuff, &HeroMarchViewV2::ShowCap);
    watch(formation.MarchTimeWithBuff, &HeroMarchViewV2::ShowMarchTime);
    watch(formation.CurrentStamina, [this](int32_t) { ShowStamina(); });
    watch(formation.CurrentPower,
          [this](int64_t power) { mPower->SetText(Lang::GetString("troop_power_desc", power)); });
    watch(formation.CanLoadResourceWithBuff, [this](int32_t) { ShowLoad(); });  // told after every change

    const auto raiseCap = [this] {
        // Has the context work the figures out again; a changed cap then arrives in ShowCap
        // through its observable.
        mFormationContext->HandleUserModify(EnumFormationModifiedBehavior::MarchArmyCountBuffChange);
    };
    const auto onBuff = [this, raiseCap](const BuffAddOrUpdateEvent& buff) {
        if (buff.EventType == EnumItemStatusType::DeploymentCapacityUp)
            Timer::NextFrame({this, raiseCap}).AddTo(Disposables());  // the effect is added after this event
    };
    MessageBroker::Receive<BuffAddOrUpdateEvent>({this, onBuff}).AddTo(Disposables());

    if (Param().MarchMethod != EnumMarchMethodType::MethodUnion) return;
    watch(Systems().WorldMap()->MassMarchController().TeamChanged, [this](const RefList<MassMarchTeamModel>& teams) {
        // Closes the screen once the rally it was opened for is no longer listed, because there
        // would be nothing left to join. An empty list closes it as well.
        if (std::ranges::none_of(teams, [this](const auto& team) { return team->TeamId == Param().TeamID; })) Close();
    });
}

// ---- its figures ----

void HeroMarchViewV2::ShowCap(int32_t cap) {
    mCap->SetText(Format("{0:N0}", cap));
    // Compared with the cap before buffs: a basic 50,000 that has become 55,000 is shown in green,
    // an unchanged one in the normal colour.
    const bool isRaised = cap > mFormationContext->MaxTotalSoldierBasicValue.Value();
    mCap->SetColorOverride(isRaised ? EnumTextStyleColorOverride::Green : EnumTextStyleColorOverride::None);
}

void HeroMarchViewV2::ShowMarchTime(int32_t seconds) {
    mMarchButton->SetNumberText(TimeSpec::SecondsToTimeString(seconds));
    // Equal to the time without buffs means plain text; any difference turns the number green.
    const bool isPlain = seconds == mFormationContext->MarchTimeBasicValue.Value();
    mMarchButton->SetNumberTextColorOverride(isPlain ? EnumTextStyleColorOverride::None
                                                     : EnumTextStyleColorOverride::Green);
}

void HeroMarchViewV2::ShowStamina() {
    if (mMarchViewType != EnumMarchViewType::Monster && mMarchViewType != EnumMarchViewType::BigMonster) return;
    const int32_t cost = mFormationContext->CurrentStamina.Value();
    mStamina->SetText(Lang::GetString(3100112) + std::to_string(cost));  // "Stamina needed: "

    // Reset first, since this method runs again after each change of the cost and each return to
    // the screen. Otherwise a number from an earlier run would remain when the stamina no longer
    // covers it.
    mAttacksOfOneMarch = 1;
    const Ptr<FieldMonsterTileModel> monster = Cast<FieldMonsterTileModel>(Param().DstTileModel);
    if (monster && mMarchViewType == EnumMarchViewType::Monster) {
        const int32_t times = Systems().WorldMap()->DataController().GetMonsterCrusadeAppend(monster->MonsterId);
        const int32_t stamina = Systems().Player()->WorldInfoDataProvider.WorldInfo.Stamina.Value();
        // It is the full number or a single attack. With 5 attacks at 10 each, 51 stamina gives 5,
        // while 50 or 30 gives 1. The product is taken in 64 bits so that it can't overflow.
        if (times > 1 && stamina > int64_t{times} * cost) mAttacksOfOneMarch = times;  // some must be left
    }
    mStaminaTimes->SetActive(mAttacksOfOneMarch > 1);
    mStaminaTimes->SetText(Format("X{0}", mAttacksOfOneMarch));
}

// For a resource field: what the soldiers bring by themselves, and the bonus. Elsewhere all that they can carry; the
// bonus is 0 there.
void HeroMarchViewV2::ShowLoad() {
    // Both conditions are needed, as the Resource type also covers targets such as SuperMine, for
    // which the flag may be unset.
    const bool isField = mMarchViewType == EnumMarchViewType::Resource && Param().TargetIsResourceTile;
    const int32_t basic = mFormationContext->CanLoadResourceBasicValue.Value();
    // With 1,000 basic and 1,200 buffed the bonus is 200, and a field shows "1,000" and "+200". A
    // bonus of 0 hides the second label.
    const int32_t bonus = mFormationContext->CanLoadResourceWithBuff.Value() - basic;
    mLoadIcon->SetHotImageId(isField ? ResourceSpec::GetResourceIconByType(Param().TargetResourceType) : "load_car");
    mLoad->SetText(Format("{0:N0}", isField ? basic : mFormationContext->CalculateLoadWithBuff()));
    mLoadBonus->SetText(Format("+{0:N0}", bonus));
    mLoadBonus->SetActive(bonus > 0);
    mResourceTip->SetActive(isField);
}
