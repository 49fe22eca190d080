/*
 * Lets the player pick another gem for one slot and compares it with the present one. Open stores
 * the slot and the fitting types, then sets the present gem as the left side and lists the free
 * candidates. A tap on a candidate makes it the right side, and the comparison sets the gems' own
 * effects and the link effects of the equipment side by side. Confirm and demount only send a
 * request and close; the stored gems change when the reply arrives in AgentGemControl.
 */
#include "player/profession/gems/AgentGemChangeView.h"

#include "airforce/core/AfUIController.h"
#include "airforce/core/AirforceSystem.h"
#include "airforce/core/equipment/EquipAttributes.h"
#include "engine/reactive/MessageBroker.h"
#include "player/profession/PlayerAgentEffectProvider.h"
#include "player/profession/gems/AgentGemPresentCell.h"
#include "ui/ViewParts.h"
#include "ui/windows/CommonAttributesView.h"

namespace {

// Has no members of its own: OnInitializeComponent takes the TableView from its root node.
class AgentGemChangeCandidateTableView : public UIItem {};

constexpr float noGemPicked = -1;  // beside an effect of the present gem: neither a number nor an arrow

// Judges the right value as seen from the left: 5 against 8 is Greater, 8 against 5 is Less. A
// negative value on either side, such as noGemPicked, gives None.
EnumAttrCompareResultType CompareGemValues(float left, float right) {
    using enum EnumAttrCompareResultType;
    if (left < 0 || right < 0) return None;
    if (left == right) return Equal;
    return right < left ? Less : Greater;
}

}  // namespace

void AgentGemChangeView::Open(const Ref<AgentGemInfo>& current, int32_t equipId, int32_t slotId,
                              std::vector<int32_t> types) {
    // The fields are filled before the two updates at the end, as the candidates depend on mTypes
    // and the link effects on mEquipId.
    const Ref<AgentGemChangeView> body = OpenAlert<AgentGemChangeView>();
    body->mEquipId = equipId;
    body->mSlotId = slotId;
    body->mTypes = std::move(types);
    body->SetLeftContext(current);
    body->UpdateCandidateTableView();
}

void AgentGemChangeView::OnInitializeComponent() {
    CommonChangeViewWrapper2::OnInitializeComponent();
    mCandidates = AddSubitemToNode<AgentGemChangeCandidateTableView>(mCandidatesPlace)->Root()->Get<TableView>();
    MessageBroker::Receive<AgentGemMessage>({this, &AgentGemChangeView::UpdateCandidateTableView}).AddTo(Disposables());
}

// Nothing is picked at first.
void AgentGemChangeView::UpdateCandidateTableView() {
    constexpr size_t leastCards = 6;
    // After a message the picked gem may sit in a slot or have been replaced by a new object, so
    // the pick is dropped before the cards are built.
    SetRightContext(nullptr);
    AgentGems candidates = PlayerAgents().AgentGemControl.GetAgentGemInfosForSameType(mTypes);
    // Two candidates become six entries, four of them null; a longer list stays as it is.
    if (candidates.size() < leastCards) candidates.resize(leastCards);
    const auto onTapped = [this](Ptr<AgentGemPresentCell> tapped) {
        if (!tapped->Context()) return;
        SetRightContext(tapped->Context());
        // The selected mark is set only by the row function below, so the cards need a refresh
        // after a pick.
        mCandidates->RefreshDisplay();
    };
    ShowRows<AgentGemPresentCell>(mCandidates, candidates, [=, this](AgentGemPresentCell& card, const auto& gem) {
        card.SetContext(gem);
        // Without the first check, each empty card would count as selected while nothing is
        // picked, since null equals null.
        card.SetSelected(gem && gem == mRightSlotContext);
        card.AddTouchHandle({this, onTapped});
    });
}

void AgentGemChangeView::UpdateTargetViewByContext(ItemPresenter& card, const Ref<AgentGemInfo>& gem) {
    card.SetSize({124, 124});
    card.SetContext(gem, EnumPresenterStyle::NormalStyle);
}

// ---- the comparison ----

void AgentGemChangeView::UpdatePropertyList() {
    const auto effectOf = [](const Ref<AgentGemInfo>& gem) {
        return gem ? AgentGemEffects{{gem->EffectType, gem->EffectValue}} : AgentGemEffects();
    };
    AttrDataList rows;
    AddComparison(rows, "agent_gem_effect", effectOf(mLeftSlotContext), effectOf(mRightSlotContext));
    AddComparison(rows, "agent_gem_link_effect", LinkEffectsWith(mLeftSlotContext), LinkEffectsWith(mRightSlotContext));
    ShowRows(mProperties, RowsOfAttributes(rows));
}

// What the whole piece of equipment gives with this gem in the slot. Nothing for an empty slot.
AgentGemEffects AgentGemChangeView::LinkEffectsWith(const Ref<AgentGemInfo>& gem) const {
    const Ptr<PlayerAgentInfo> agent = PlayerAgents().GetCurrentAgentInfo();
    if (!gem || !agent) return {};
    // Works on a list of what is in the equipment now: the present gem goes out by uuid and the
    // asked one comes in, so a swap keeps the count. For an empty slot the count grows by one,
    // which can complete the set and bring up the link bonus.
    AgentGems gems = agent->GetGemInfosByEquipId(mEquipId);
    if (mLeftSlotContext)
        std::erase_if(gems, [this](const auto& each) { return each->Uuid == mLeftSlotContext->Uuid; });
    gems.push_back(gem);
    return AgentGemControl::GetEffectByGemInfosLink(gems, mEquipId, static_cast<int32_t>(agent->AgentType));
}

void AgentGemChangeView::AddComparison(AttrDataList& rows, const char* title, const AgentGemEffects& left,
                                       const AgentGemEffects& right) const {
    using namespace EquipAttributes;
    rows.push_back(
        Make<CommonAttrContentData>(Lang::GetString(title), TextStyleEnum::KEL_Blue_Normal_, TextAnchor::MiddleLeft));
    const auto add = [&](GameEffect effect, float now, float then) {
        rows.push_back(Make<CommonAttrCompareData>(GetBaseAttrDataName(effect), GetBaseAttrDataValue(effect, now),
                                                   GetBaseAttrDataValue(effect, then), CompareGemValues(now, then)));
    };
    // If a gem is picked but lacks the effect, 5 is compared with 0 and shows a loss; if none is
    // picked, it is compared with -1 and gets no arrow. The second loop adds the effects that only
    // the right side has, starting from 0.
    for (const auto& [effect, value] : left) add(effect, value, right.Get(effect, mRightSlotContext ? 0 : noGemPicked));
    for (const auto& [effect, value] : right)
        if (!left.Has(effect)) add(effect, 0, value);
}

// ---- buttons ----

void AgentGemChangeView::OnConfirmClicked() {
    if (mRightSlotContext) PlayerAgents().AgentGemControl.SendEquipGem(mSlotId, mRightSlotContext->Uuid);
    CloseAlert();
}

void AgentGemChangeView::OnDemountClicked() {
    // An empty uuid asks to clear the slot. If the slot has no gem, nothing is sent.
    if (mLeftSlotContext) PlayerAgents().AgentGemControl.SendEquipGem(mSlotId, "");
    CloseAlert();
}

// That label is never shown here: empty cards stand in for missing gems.
void AgentGemChangeView::OnClickCandidateNoneLabel() {
    CloseAlert();
    Systems().Airforce()->UIController.ShowAirforceEquipmentSalesView(EnumEquipmentSalesTab::enEquipmentSales);
}
