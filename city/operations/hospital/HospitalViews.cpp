/*
 * Draws the hospital's panel and the dialog that dismisses wounded troops. The chosen numbers stay
 * in the handler's HospitalItemDataList: a row's slider writes into the shared row, ShowCosts
 * reads the totals back, and the heal buttons have the handler send them. A change of tab goes
 * into Wards().HospitalTopTabIndex; the handler answers by rebuilding the list and calling
 * ShowHospitalViewInfo. He pays with resources and gold or, on the field hospital's tab, with the
 * event's score, and PaysWithScore tells which.
 */
#include "city/operations/hospital/HospitalViews.h"

#include "activities/battles/fourking/FourKingActivity.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "app/specs/GameHelpSpec.h"
#include "app/specs/ResourceSpec.h"
#include "city/items/ItemSystem.h"
#include "city/operations/BuildOperationSystem.h"
#include "city/operations/PanelSources.h"
#include "city/resources/ResourceModel.h"
#include "city/troops/views/SoldierCell.h"
#include "config/general/BuildingTables.h"
#include "effects/GameEffectGeneralProvider.h"
#include "engine/time/Timer.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ConfirmDialog.h"
#include "ui/alerts/GoldCheck.h"
#include "ui/alerts/UIAlertBody.h"
#include "ui/cells/SlideBars.h"
#include "ui/controls/TickBox.h"

namespace {

constexpr auto fourKingdoms = EnumActivityEventType::KEventTypeFourKing;
constexpr auto endlessHospital = static_cast<GameEffect>(2128);  // nothing of ours gives it, live tables may

// What healing costs. The template's nodes have these names.
constexpr struct {
    // Entry i belongs to mCosts[i] throughout the view, so both need the same length and order.
    EnumWorldResourceType type;
    const char* name;
} costKinds[] = {{EnumWorldResourceType::Wood, "wood"},
                 {EnumWorldResourceType::Food, "food"},
                 {EnumWorldResourceType::Iron, "iron"},
                 {EnumWorldResourceType::Stone, "stone"}};

BuildOperationBuildingHospitalHandler& Hospital() { return Systems().BuildOperation()->BuildingHospitalHandler; }
std::string AmountText(double amount) { return ResourcePresentSpec::GetFormattedResourceString(amount); }

// Some battlefields have a hospital of their own.
bool HasFieldHospital() {
    // True in a room unless it is a single PVP or a nation war.
    const UserSession& session = User();
    return session.IsInRoom() && !session.IsSinglePVP() && !session.IsNationWar();
}

// Not IsActivityOpen, as its page also opens before the war begins.
bool IsWarOn() { return Systems().Activity()->DataProvider().IsActivityStateOpen(fourKingdoms); }
// On a battlefield with its own hospital the second tab shows that one, so the event's score isn't
// offered there even while the war is on.
bool IsScoreOffered() { return IsWarOn() && !HasFieldHospital(); }
// The check box keeps its value while the ordinary tab is open but counts for nothing there, so
// code that depends on the payment must ask this and not the box alone.
bool PaysWithScore() { return Wards().IsVirtualTab() && Wards().IsUseScoreCureWounded.Value(); }

// Asks how many wounded of one kind to dismiss, then asks once more before it does so.
class FireSoldierView : public UIAlertBody {
public:
    void ShowFireSoldierView(const BuildingHospitalItemData& row) {
        // The ID is copied because the list may be rebuilt, and the row dropped, while the dialog
        // is open.
        mSoldierID = row.ID;
        mQuestion->SetText(Lang::GetString(102377, row.ItemName));  // "{0}: how many of the wounded do..."
        // The button starts disabled and the slider's listener enables it above 0, so nobody can
        // dismiss none.
        mDismissButton->SetInteractable(false);
        mSlider->SetSliderRange(0, row.TotalNum);
        mSlider->SetValueChangeListener({this, [this](int32_t count) { mDismissButton->SetInteractable(count > 0); }});
    }

private:
    void OnBind(Binder& node) override {
        node("m_subNode/m_fireLabel", mQuestion);
        node("m_subNode/m_slider", mSlider);
        // "Dismissed troops never come back. Are you sure?"
        node("m_subNode/Bottom/m_fireBtn", mDismissButton,
             [this] { UIManager::CreateConfirmAlert(Lang::GetString(102376), {this, &FireSoldierView::Fire}); });
    }

    void Fire() {
        // The slider is read when he confirms, not when he first taps the button.
        Wards().HospitalFire(mSoldierID, mSlider->Value());
        CloseAlert();
    }

    Ref<StyledText> mQuestion;
    Ref<SlideBarWithButton> mSlider;
    Ref<StyledButton> mDismissButton;
    std::string mSoldierID;
};

// One kind of wounded with its slider. The row is shared with the handler, so moving the slider
// changes the handler's choice directly.
class BuildingHospitalItem : public UIItem {
public:
    void Binding(const Ref<BuildingHospitalItemData>& row, const Callback<>& onChosen) {
        mNameText->SetText(Format("{0}  ({1:N0})", row->ItemName, row->TotalNum));
        mSoldier->SetDataWhenUsedByInfoView(row->Config);
        // The lambdas hold a reference to the row and so keep it alive even after the handler has
        // cleared its list.
        mSoldier->OnSelect = {this, [row] { OpenAlert<FireSoldierView>()->ShowFireSoldierView(*row); }};
        // Sets range and position without telling the listener; otherwise filling the list would
        // recalculate the prices for every row.
        mHealSlider->SetSilently(0, row->TotalNum, row->CurrentNum);
        const auto onValue = [row, onChosen](int32_t count) {
            // The number must be stored before the callback, because ShowCosts sums the rows
            // again.
            row->CurrentNum = count;
            onChosen();
        };
        mHealSlider->SetValueChangeListener({this, onValue});
    }

private:
    void OnBind(Binder& node) override {
        node("Top/SoldierCell", mSoldier);
        node("Top/m_nameText", mNameText);
        node("m_healSlider", mHealSlider);
    }

    Ref<SoldierCell> mSoldier;
    Ref<StyledText> mNameText;
    Ref<SlideBarWithButton> mHealSlider;
};

}  // namespace

void BuildingHospitalView::OnBind(Binder& node) {
    node("mTopTab", mTopTab);
    node("CCLayer/m_troopText", mWaitingText);
    // The tab is looked up at the tap, so the tip fits the tab that is open then.
    node("CCLayer/mRuleInfoTouchTip", [] {
        // "Troops that are wounded in an event's battles...", "Troops that are wounded in battle wait here..."
        GameHelpSpec::ShowHelpTips(Lang::GetString(Wards().IsVirtualTab() ? "Qunxiongzhengba_9" : "102316"));
    });
    node("m_CureTimeText", mSelfHealingText);
    node("m_listContainer", mWounded);
    node("m_noJnjureTxt", mEmptyHint);
    node("mscoreNode", mScorePart);
    node("mscoreNode/mSprSelect", mScoreCheckBox, &BuildingHospitalView::ToggleScore);
    node("mscoreNode/curScoreText", mOwnedScore);
    // The names build the paths: for wood the stock is at m_needNode/m_woodNode/Amounts/Stock. A
    // tap on the icon opens the items that give this resource.
    for (size_t i = 0; i < mCosts.size(); ++i) {
        const std::string line = Format("m_needNode/m_{0}Node", costKinds[i].name);
        const EnumResItemType items = BagItemMgr::GetEnumResItemTypeByWorldResource(costKinds[i].type);
        node(line, mCosts[i].node);
        node(line + "/Icon", [items] { Systems().Item()->ShowUseResToolView(items); });
        node(line + "/Amounts/Stock", mCosts[i].stock);
        node(line + "/Amounts/Cost", mCosts[i].cost);
    }
    node("Prices/CCGoldNode", mGoldPrice);
    node("Prices/CCGoldNode/m_goldText", mGoldText);
    node("Prices/CCScoreNode", mScorePrice);
    node("Prices/CCScoreNode/m_ScoreText", mScoreText);
    node("Prices/Time/m_timeText", mTimeText);
    node("m_downNode/m_selectBtn", mSelectAllButton, &BuildingHospitalView::OnSelectAll);
    node("m_downNode/m_instantBtn", mInstantButton, &BuildingHospitalView::OnHealAtOnce);
    node("m_downNode/m_healthBtn", mHealButton, &BuildingHospitalView::OnHeal);
}

// Sets up what the panel follows while it is open: always the resources, and with a field hospital
// also the tabs and the war.
void BuildingHospitalView::OnInitializeComponent() {
    // A changed stock affects the colours and the gold for what is missing, so the costs are drawn
    // again; the rows and their sliders stay as they are.
    for (const EnumWorldResourceType type : Panels::BasicResources)
        Resources()
            .GetResPropertyByType(type)
            .ObserveChange()
            .Subscribe({this, &BuildingHospitalView::ShowCosts})
            .AddTo(Disposables());
    // Without a war or a battlefield's own hospital there is a single hospital, so the tabs are
    // hidden and the rest of the setup is left out.
    const bool isOffered = IsWarOn() || HasFieldHospital();
    mTopTab->SetActive(isOffered);
    if (!isOffered) return;
    mTopTab->InitTabs({Lang::GetString(102009), Lang::GetString(164941)});  // "Hospital", "Field Hospital"
    // The view only stores the new tab. The handler is subscribed to the value, empties the old
    // choice and has the panel drawn again.
    mTopTab->onTabChanged.AddListener({this, [](int32_t tab) { Wards().HospitalTopTabIndex.SetValue(tab); }});
    // Where score is offered, it is the payment chosen at first; elsewhere this resets what an
    // earlier panel may have left.
    Wards().IsUseScoreCureWounded.SetValue(IsScoreOffered());
    // "These troops were wounded on this battlefield."
    if (!IsWarOn()) return mSelfHealingText->SetText(Lang::GetString("pve_event_57"));
    FollowWar();
}

// Keeps the war's score and the time to its end up to date. OnInitializeComponent calls it only
// while the war is on.
void BuildingHospitalView::FollowWar() {
    const auto war = GetActivity<FourKings::FourKingActivity>();
    mWarEnd = war->Info.EndTime;
    mPercentHealedAtEnd = war->GetWoundedAutoCureReduce();
    const auto showScore = [this](int64_t score) {
        // Kept as a number beside the label, because OfferCureForScore compares the price with it.
        mWarScore = score;
        mOwnedScore->SetText(Lang::GetString(Lang::ScoreBefore) + AmountText(double(score)));
    };
    war->Info.FourKingScore.Subscribe({this, showScore}).AddTo(Disposables());
    Timer::Every(1, {this, &BuildingHospitalView::ShowSelfHealing}).AddTo(Disposables());
    // Shows the text now, as the timer only repeats it from second to second.
    ShowSelfHealing();
}

void BuildingHospitalView::ShowSelfHealing() {
    const int64_t left = mWarEnd - Panels::Now();
    // After the war's end the last text stays instead of a negative time.
    if (left < 0) return;
    // "In {0}, {1} of these wounded heal by themselves."
    mSelfHealingText->SetText(Lang::GetString(164944, TimeHelper::GetFullTimeStringBySeconds(int32_t(left)),
                                              Format("{0}%", mPercentHealedAtEnd)));
}

void BuildingHospitalView::ShowLevel(int32_t level) {
    // "Hospital"
    ActionProvider->SetTitle(Format("{0} {1}", Lang::GetString(102009), Lang::GetString(Lang::Level, level)));
}

std::string BuildingHospitalView::WaitingText() {
    // "Waiting in the field hospital: {0:N0}"
    if (Wards().IsVirtualTab()) return Lang::GetString(164943, Wards().VirtualWoundedArmyCount());
    // A value above 0 replaces the capacity with a word; the number of wounded is shown either
    // way.
    const bool isEndless = GameEffects().GetEffectValue(endlessHospital).FloatValue() > 0;
    const std::string capacity = isEndless ? Lang::GetString(164591)  // "Unlimited"
                                           : NumberText(OwnTroops().GetAllHospitalMaxCureCapacity(), "N0");
    // "Wounded: {0:N0}/{1:N0}"
    return Lang::GetString(102144, Wards().WoundedArmyCount(), capacity);
}

// Draws everything that depends on the list, so the list must be up to date before the call. A
// mere change of the choice by slider needs only ShowCosts.
void BuildingHospitalView::ShowHospitalViewInfo() {
    const bool isVirtual = Wards().IsVirtualTab();
    mWaitingText->SetText(WaitingText());
    mSelfHealingText->SetActive(isVirtual);
    mScorePart->SetActive(isVirtual && IsScoreOffered());

    const RefList<BuildingHospitalItemData>& rows = Hospital().HospitalItemDataList;
    mEmptyHint->SetActive(rows.empty());
    mSelectAllButton->SetInteractable(!rows.empty());
    for (size_t i = 0; i < mCosts.size(); ++i) {
        const EnumWorldResourceType type = costKinds[i].type;
        const bool isRare = type == EnumWorldResourceType::Iron || type == EnumWorldResourceType::Stone;
        // Wood and food are always listed; iron and stone appear only if some kind of wounded
        // needs them.
        if (isRare) mCosts[i].node->SetActive(!rows.empty() && Hospital().Needs(type));
    }
    ShowRows<BuildingHospitalItem>(mWounded, rows,
                                   [this](BuildingHospitalItem& item, const Ref<BuildingHospitalItemData>& row) {
                                       // The slider's callback is ShowCosts, not this method,
                                       // which would bind all rows again during the drag.
                                       item.Binding(row, {this, &BuildingHospitalView::ShowCosts});
                                   });
    ShowCosts();
}

// Recalculates all prices from the present choice. It runs after each move of a slider, change of
// stock, change of payment and rebuilding of the list.
void BuildingHospitalView::ShowCosts() {
    const bool byScore = PaysWithScore(), isChosen = Hospital().GetTotalHealAmryNum() > 0;
    for (size_t i = 0; i < mCosts.size(); ++i) {
        const int64_t stock = Panels::Stock(costKinds[i].type);
        // Score replaces the resources altogether, so their costs are shown as 0 and none is
        // marked as lacking.
        const int64_t cost = byScore ? 0 : Hospital().GetTotalResCost(costKinds[i].type);
        mCosts[i].stock->SetText(AmountText(double(stock)));
        // A stock that just equals the cost is enough and isn't marked.
        mCosts[i].stock->SetColorOverride(WarnIf(stock < cost));
        mCosts[i].cost->SetText("/" + AmountText(double(cost)));
    }
    mTimeText->SetText(TimeHelper::GetHourTimeStringBySeconds(Hospital().GetTotalTimeCost()));
    mScorePrice->SetActive(byScore);
    mGoldPrice->SetActive(!byScore);
    if (byScore)
        mScoreText->SetText(AmountText(Hospital().GetFourKingScoreCost()));
    else
        mGoldText->SetText(Format("{0:N0}", Hospital().GetInstantGold()));
    mInstantButton->SetInteractable(isChosen);
    mHealButton->SetInteractable(isChosen && !byScore);  // score pays only for healing at once
}

void BuildingHospitalView::ToggleScore() {
    const bool byScore = !Wards().IsUseScoreCureWounded.Value();
    // Stored before ShowCosts, which reads it through PaysWithScore. The chosen numbers stay, even
    // if the other payment wouldn't cover them.
    Wards().IsUseScoreCureWounded.SetValue(byScore);
    ShowTick(mScoreCheckBox, byScore);
    ShowCosts();
}

void BuildingHospitalView::OnSelectAll() {
    if (PaysWithScore())
        Hospital().CalculateCurScoreCureArmy();
    else
        Hospital().ProcessSelectAllWoundArmy();
    // The choice was changed in the rows behind the sliders' backs, so they have to be bound again
    // to show it; ShowCosts alone would leave them where they were.
    ShowHospitalViewInfo();
}

void BuildingHospitalView::OnHealAtOnce() {
    if (PaysWithScore())
        OfferCureForScore();
    else
        OfferCureForGold();
}

void BuildingHospitalView::OfferCureForGold() {
    // Fixed when the dialog opens, so the price he confirms is also the one his gold is checked
    // against.
    const int32_t gold = Hospital().GetInstantGold();
    auto pay = [gold] {
        // Without enough gold he is offered the shop, and no request goes out.
        if (HasGoldOrOffersShop(gold)) Hospital().SendHospitalCureCDCmd();
    };
    // "Heal these troops at once for gold?...", "Heal"
    UIManager::CreateCurrencyConfirmAlert(Lang::GetString(251037), Lang::GetString(251038), gold, {this, pay});
}

void BuildingHospitalView::OfferCureForScore() {
    const double score = Hospital().GetFourKingScoreCost();
    // An exact match is enough: a price of 500 with a score of 500 goes on to the confirmation.
    // With 499 he is led to the event's page instead.
    if (score > double(mWarScore))
        UIManager::CreateConfirmAlert(Lang::GetString("Qunxiongzhengba_41"),  // "Your event score isn't enough..."
                                      {this, [] { Systems().Activity()->ShowActivityView(fourKingdoms); }},
                                      Lang::GetString(Lang::GoThere));
    else  // "Heal these troops at once for {0} points of your event score?", "Heal"
        UIManager::CreateConfirmAlert(Lang::GetString("Qunxiongzhengba_40", AmountText(score)),
                                      {this, [] { Hospital().SendHospitalCureCDCmd(); }}, Lang::GetString(251038));
}

// Starts a cure in the queue. If nothing is missing it goes out without a question; otherwise he
// sees what is missing and its price in gold first.
void BuildingHospitalView::OnHeal() {
    const int32_t gold = Hospital().GetGoldByRes();
    if (gold < 1) return Hospital().SendHospitalCureCmd(0);
    const Ref<ConfirmDialog> dialog = OpenAlert<ConfirmDialog>();
    // Lists only the shortfall, by the same rule as GetGoldByRes, so the listed amounts are those
    // that the gold pays for.
    for (EnumWorldResourceType type : Panels::BasicResources)
        if (const int64_t missing = Hospital().GetTotalResCost(type) - Panels::Stock(type); missing > 0)
            dialog->AddResource(type, missing);
    // The amount he agreed to is passed on; being above 0, it also tells the handler to buy the
    // missing resources.
    dialog->ShowView(Lang::GetString(102315), Lang::GetString(251038), gold,  // "You lack resources to...", "Heal"
                     {this, [gold] { Hospital().SendHospitalCureCmd(gold); }});
}
