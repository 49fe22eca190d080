/*
 * Pages through the professions that can be chosen and carries the choice through to the handler.
 * A first choice needs one confirmation. A change goes a longer way: the handler delivers what he
 * gets back, an alert shows that with the price, and only after the payment check does it join the
 * same DoChooseAgent. Each step reads the profession at mShownAgent, which SwitchAgent keeps
 * within the list. OnDone is called after a successful choice, or by the change button when he
 * goes back.
 */
#include "player/profession/views/PlayerAgentInfoView.h"

#include "assets/sprites/SpriteCollectionManager.h"
#include "city/items/bag/BagItemMgr.h"
#include "config/types/ItemIds.h"
#include "player/profession/PlayerAgentEffectProvider.h"
#include "player/profession/PlayerAgentHandlers.h"
#include "player/profession/views/PlayerAgentSkillViews.h"
#include "progression/purchases/PackOffers.h"
#include "ui/ViewParts.h"
#include "ui/alerts/RewardAlerts.h"

namespace {

constexpr size_t highlightCount = 3;
// Indexed by AgentType minus one, so the order must follow the values of that enum, starting at 1.
constexpr uint32_t professionTints[] = {0x330907ff, 0x2a1a02ff, 0x121133ff};
// What skills cost, and a change gives back: listed even when he gets none.
constexpr int32_t goodsOfEachChange[] = {ItemIds::FieldManual, ItemIds::SecretManual};

}  // namespace

void PlayerAgentInfoView::OnBind(Binder& node) {
    node("mSprBG", mBackground)("Poster/mSprPoster", mPoster);
    node("Poster/mBtnArrowLeft", mLeftArrow, [this] { SwitchAgent(mShownAgent - 1); });
    node("Poster/mBtnArrowRight", mRightArrow, [this] { SwitchAgent(mShownAgent + 1); });
    node("Poster/mBtnChangeAgent", mChangeButton, [this] { OnDone(); });
    node("Title/mSprAgent", mIcon)("Title/mLblAgent", mName)("mLblAgentDesc", mDescription);
    node("Skills/mNodeSkillDesc{0}/mSprSkill", mSkillIcons, highlightCount);
    node("Skills/mNodeSkillDesc{0}/mLblSkillDesc", mSkillTexts, highlightCount);
    node("Bottom/mBtnMoreSkills", &PlayerAgentInfoView::OnClickMoreSkillInfo);
    node("Bottom/mBtnConfirm", &PlayerAgentInfoView::OnClickConfirm);
}

void PlayerAgentInfoView::OnInitializeComponent() {
    PlayerAgents().AgentChooseHandler.ForgetReturnList();
    // Going back makes sense only if he has a profession to go back to.
    mChangeButton->SetActive(PlayerAgents().HasSelectedAgent());
    mAgents = PlayerAgents().GetAgentList();
    SwitchAgent(0);
}

void PlayerAgentInfoView::SwitchAgent(int32_t index) {
    // The arrows pass the shown index plus or minus one without checking it, so the range is kept
    // here. An empty list also ends here and leaves the page unfilled.
    if (index < 0 || index >= std::ssize(mAgents)) return;
    mShownAgent = index;
    mLeftArrow->SetActive(index > 0);
    mRightArrow->SetActive(index < std::ssize(mAgents) - 1);
    ShowAgentData(*mAgents[index]);
}

void PlayerAgentInfoView::ShowAgentData(const PlayerAgentInfo& agent) {
    mPoster->SetHotImageId(agent.Poster);
    // A type of 0 wraps round to a huge size_t and fails the comparison, just like a type beyond
    // the table; the background then keeps its colour.
    if (const size_t place = static_cast<size_t>(agent.AgentType) - 1; place < std::size(professionTints))
        mBackground->SetColor(Color::FromHex(professionTints[place]));
    mIcon->SetSprite(SpriteCollectionManager::GetSprite(agent.Icon));
    mName->SetText(agent.Name);
    mDescription->SetText(agent.Desc);
    // Bounded by the texts and the bound cells only. The icons are read at the same index, so
    // their list must be at least as long as that of the texts.
    for (size_t i = 0; i < std::min(mSkillIcons.size(), agent.ShowRecommendSkillList.size()); ++i) {
        mSkillTexts[i]->SetText(agent.ShowRecommendSkillList[i]);
        mSkillIcons[i]->SetSprite(SpriteCollectionManager::GetSprite(agent.ShowRecommendSkillIconList[i]));
    }
}

void PlayerAgentInfoView::OnClickMoreSkillInfo() {
    // The state is forced to Normal, so that skills he hasn't learned are drawn in colour and
    // without a lock.
    PlayerAgentSkillDesView::Open(PlayerAgentSkillModel::ConvertAgentNormalSkillModelList(
        mAgents.at(mShownAgent)->GetStrongestNormalSkillList(), PlayerAgentSkillModel::AgentSkillState::Normal));
}

// ---- the choice. The first one is free ----

void PlayerAgentInfoView::OnClickConfirm() {
    // Professions may have been switched off since this page was opened.
    if (!PlayerAgents().CanShowPlayerAgentEntrance()) return PlayerAgents().TellUnlockLevel();
    // Nothing is changed yet on this path: the returned goods come first, and OnGetReturnResponse
    // asks him with them on display.
    if (PlayerAgents().HasSelectedAgent())
        return PlayerAgents().AgentChooseHandler.OnReady2ChangeAgent({this, &PlayerAgentInfoView::OnGetReturnResponse});
    UIManager::CreateConfirmAlert(Lang::GetString("agent_select_tip", mAgents.at(mShownAgent)->Name),
                                  {this, &PlayerAgentInfoView::DoChooseAgent},
                                  Lang::GetString("qn_unlock_text7"));  // "OK"
}

void PlayerAgentInfoView::OnGetReturnResponse(ItemPresenterInfoList returned) {
    // Goods missing from the answer are added without a count, so if he gets back only one of the
    // two, the other is still in the alert.
    for (int32_t id : goodsOfEachChange)
        if (std::ranges::find(returned, id, &ItemPresenterInfo::Id) == returned.end())
            returned.push_back(Make<ItemInfo>(id));
    const Ref<ItemInfo> price = PlayerAgents().GetChangeAgentNeedItem();
    // "Change your profession to {0}? Your skills are lost, and you get back:"
    const Ref<UIRewardListAlert> alert = UIManager::CreateRewardListAlert(
        Lang::GetString(163232, mAgents.at(mShownAgent)->Name), Lang::GetString("replace_text"), returned,
        {this, &PlayerAgentInfoView::PayForChange}, static_cast<int32_t>(price->Count.Value()), price->Icon(),
        /*forceShowNum=*/true);
    alert->SetButtonStyle(ButtonStyleEnum::LargeButtonNormalBlue);
    alert->SetCurHaveCount(Bag().GetItemCount(price->Id));
}

void PlayerAgentInfoView::PayForChange() {
    // Price and stock are read again here, so what counts is what he owns when he confirms, not
    // when the alert opened. If it isn't enough, he is offered packs and the choice is not sent;
    // he has to confirm again after buying.
    const Ref<ItemInfo> price = PlayerAgents().GetChangeAgentNeedItem();
    if (Bag().IsEnoughItemCount(price->Id, price->Count.Value())) return DoChooseAgent();
    PackOffers::AskToGet(price->Name(), PackOffers::ThoseWith(price->Id));
}

void PlayerAgentInfoView::DoChooseAgent() {
    // After a failure the page stays open with the same profession shown, so he can try again.
    const auto onChosen = [this](bool isSuccess) {
        if (isSuccess) OnDone();
    };
    PlayerAgents().AgentChooseHandler.DoChooseAgent(mAgents.at(mShownAgent)->AgentType, {this, onChosen});
}
