#include "player/profession/gems/AgentGemEffectView.h"

#include "config/general/LordTables.h"
#include "engine/reactive/MessageBroker.h"
#include "engine/text/Parse.h"
#include "player/profession/PlayerAgentEffectProvider.h"
#include "player/profession/gems/AgentGemChangeView.h"
#include "player/profession/gems/AgentGemControl.h"
#include "player/profession/gems/AgentGemPresentCell.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"

Ref<AgentGemEffectView> AgentGemEffectView::Open(const Ref<AgentGemInfo>& gem) {
    Ref<AgentGemEffectView> body = OpenAlert<AgentGemEffectView>();
    body->ShowView(gem);
    return body;
}

void AgentGemEffectView::Open(const Agent_GemConfigLine& config) {
    Open(Make<AgentGemInfo>(config.Id))->ShowButtons(false);
}

void AgentGemEffectView::OnBind(Binder& node) {
    node("Head/NodeEquip", mCard)("Head/Texts/lblLevel", mLblLevel)("Head/Texts/lblName", mLblName);
    node("GemEffectScroll", mGemEffectScroll)("LinkEffectScroll/Viewport/Content", mLinkEffectScroll);
    node("BottomNode/mBtnLeft", mBtnLeft, &AgentGemEffectView::OnClickReplace);
    node("BottomNode/mBtnRight", mBtnRight, &AgentGemEffectView::OnClickUpgrade);
    node("UpgradeDesc", mUpgradeDesc);
}

void AgentGemEffectView::OnInitializeComponent() {
    const auto onMessage = [this](const AgentGemMessage& message) {
        if (message.Message == EnumAgentMessage::Upgrade && mAgentGemInfo)
            ShowView(PlayerAgents().AgentGemControl.GetGemInfoByUuid(mAgentGemInfo->Uuid));
    };
    MessageBroker::Receive<AgentGemMessage>({this, onMessage}).AddTo(Disposables());
}

void AgentGemEffectView::ShowButtons(bool show) {
    for (const Ref<StyledButton>& button : {mBtnLeft, mBtnRight}) button->SetActive(show);
    mUpgradeDesc->SetActive(show);
}

void AgentGemEffectView::SetChangeGemEnable(bool enable) { mBtnLeft->SetInteractable(enable); }

void AgentGemEffectView::ShowView(const Ref<AgentGemInfo>& gem) {
    if (!gem || !gem->Config) return ShowButtons(false);
    mAgentGemInfo = gem;
    const bool isTop = gem->Config->Upgrade_Num == 0;
    mCard->SetContext(gem);
    mBtnRight->SetInteractable(!isTop);
    mLblLevel->SetText(Format(isTop ? "Lv.{0}(Max)" : "Lv.{0}", gem->Level));
    mUpgradeDesc->SetText(isTop ? Lang::GetString("agent_gem_upgrade_max")
                                : Lang::GetString("agent_gem_upgrade_desc", gem->Config->Upgrade_Num));
    mLblName->SetText(gem->Name());
    RemoveSubitemsFromNode(mGemEffectScroll);
    AddSubitemToNode<AgentGemAtrrCell>(mGemEffectScroll)->ShowEffect(gem->EffectType, gem->EffectValue);
    ShowLinkEffects();
}

// What a full piece of equipment gives from each of these levels on.
void AgentGemEffectView::ShowLinkEffects() {
    RemoveSubitemsFromNode(mLinkEffectScroll);
    for (int32_t id : ParseNumbers(mAgentGemInfo->Config->Show_Link)) {
        const auto link = Agent_Gem_LinkConfig::GetDataById(id);
        if (!link) continue;
        for (const auto& [effect, value] :
             AgentGemControl::GetEffectByGemInfosLink(link->Level, link->Equip_Id, link->Profession)) {
            const Ref<AgentGemAtrrCell> row = AddSubitemToNode<AgentGemAtrrCell>(mLinkEffectScroll);
            row->ShowEffect(effect, value);
            row->ShowLv(Format("Lv.{0}:", link->Level));
        }
    }
}

void AgentGemEffectView::OnClickReplace() {
    if (!mAgentGemInfo || mAgentGemInfo->Slot == 0) return;
    const Ref<AgentGemInfo> gem = mAgentGemInfo;
    CloseAlert();
    AgentGemChangeView::Open(gem, gem->EquipId, gem->Slot, {gem->Config->Type});
}

void AgentGemEffectView::OnClickUpgrade() {
    if (!mAgentGemInfo) return;
    AgentGemControl& gems = PlayerAgents().AgentGemControl;
    const int32_t needed = mAgentGemInfo->Config->Upgrade_Num;  // this one included
    std::vector<std::string> materials = gems.GetNotEquipByGemId(mAgentGemInfo->Id, mAgentGemInfo->Uuid);
    // "You need {0} of the same gem. Those in other slots..."
    if (std::ssize(materials) < needed - 1) return ToastOf("agent_gem_upgrade_tips1", needed);
    materials.resize(std::max(needed - 1, 0));
    const auto upgrade = [&gems, uuid = mAgentGemInfo->Uuid, materials] { gems.SendUpgradeGem(uuid, materials); };
    // "Merge {0} of these into one of the next level: {1}?"
    UIManager::CreateConfirmAlert(Lang::GetString("agent_gem_upgrade_tips2", needed, mAgentGemInfo->Name()),
                                  {&gems, upgrade});
}
