/*
 * Shows one gem with its own effect and the link bonuses, and starts its replacement or upgrade.
 * Both ways of opening go through ShowView, which also runs again after an upgrade with the object
 * that then belongs to the same uuid. mGem is set only there and only to a gem with Config, so the
 * other methods read mGem->Config without a check. Replacing hands over to AgentGemChangeView,
 * while upgrading asks for confirmation and then sends the request.
 */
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
    // This gem is made from the config id alone and has no uuid, so there is nothing to replace or
    // upgrade.
    Open(Make<AgentGemInfo>(config.Id))->ShowButtons(false);
}

void AgentGemEffectView::OnBind(Binder& node) {
    node("Head/NodeEquip", mCard)("Head/Texts/lblLevel", mLevel)("Head/Texts/lblName", mName);
    node("GemEffectScroll", mGemEffects)("LinkEffectScroll/Viewport/Content", mLinkEffects);
    node("BottomNode/mBtnLeft", mChangeButton, &AgentGemEffectView::OnClickReplace);
    node("BottomNode/mBtnRight", mUpgradeButton, &AgentGemEffectView::OnClickUpgrade);
    node("UpgradeDesc", mUpgradeText);
}

void AgentGemEffectView::OnInitializeComponent() {
    const auto onMessage = [this](const AgentGemMessage& message) {
        // An upgraded gem is a new object under the old uuid, so it is looked up again instead of
        // showing mGem once more.
        if (message.Message == EnumAgentMessage::Upgrade && mGem)
            ShowView(PlayerAgents().AgentGemControl.GetGemInfoByUuid(mGem->Uuid));
    };
    MessageBroker::Receive<AgentGemMessage>({this, onMessage}).AddTo(Disposables());
}

void AgentGemEffectView::ShowButtons(bool show) {
    for (const Ref<StyledButton>& button : {mChangeButton, mUpgradeButton}) button->SetActive(show);
    mUpgradeText->SetActive(show);
}

void AgentGemEffectView::SetChangeGemEnable(bool enable) { mChangeButton->SetInteractable(enable); }

void AgentGemEffectView::ShowView(const Ref<AgentGemInfo>& gem) {
    // Leaves mGem and the texts as they were and only hides the buttons.
    if (!gem || !gem->Config) return ShowButtons(false);
    mGem = gem;
    // An Upgrade_Num of 0 marks the highest level.
    const bool isTop = gem->Config->Upgrade_Num == 0;
    mCard->SetContext(gem);
    mUpgradeButton->SetInteractable(!isTop);
    mLevel->SetText(Format(isTop ? "Lv.{0}(Max)" : "Lv.{0}", gem->Level));
    mUpgradeText->SetText(isTop ? Lang::GetString("agent_gem_upgrade_max")
                                : Lang::GetString("agent_gem_upgrade_desc", gem->Config->Upgrade_Num));
    mName->SetText(gem->Name());
    // ShowView can run more than once on the same view, and without this the rows would pile up.
    RemoveSubitemsFromNode(mGemEffects);
    AddSubitemToNode<AgentGemAtrrCell>(mGemEffects)->ShowEffect(gem->EffectType, gem->EffectValue);
    ShowLinkEffects();
}

// What a full piece of equipment gives from each of these levels on.
void AgentGemEffectView::ShowLinkEffects() {
    RemoveSubitemsFromNode(mLinkEffects);
    // Ids without a config row are skipped.
    for (int32_t id : ParseNumbers(mGem->Config->Show_Link))
        if (const auto link = Agent_Gem_LinkConfig::GetDataById(id)) AddLinkEffects(*link);
}

void AgentGemEffectView::AddLinkEffects(const Agent_Gem_LinkConfigLine& link) {
    // Asks for the total at this level, not for the row's own share: if level 2 gives 1 and level
    // 4 gives 2 more of an effect, the lines read 1 and 3.
    for (const auto& [effect, value] :
         AgentGemControl::GetEffectByGemInfosLink(link.Level, link.Equip_Id, link.Profession)) {
        const Ref<AgentGemAtrrCell> row = AddSubitemToNode<AgentGemAtrrCell>(mLinkEffects);
        row->ShowEffect(effect, value);
        row->ShowLv(Format("Lv.{0}:", link.Level));
    }
}

void AgentGemEffectView::OnClickReplace() {
    if (!mGem || mGem->Slot == 0) return;
    // The gem is held in a local, so nothing after CloseAlert depends on the members of the closed
    // view.
    const Ref<AgentGemInfo> gem = mGem;
    CloseAlert();
    AgentGemChangeView::Open(gem, gem->EquipId, gem->Slot, {gem->Config->Type});
}

void AgentGemEffectView::OnClickUpgrade() {
    if (!mGem) return;
    AgentGemControl& gems = PlayerAgents().AgentGemControl;
    const int32_t needed = mGem->Config->Upgrade_Num;  // this one included
    std::vector<std::string> materials = gems.GetNotEquipByGemId(mGem->Id, mGem->Uuid);
    // "You need {0} of the same gem. Those in other slots..."
    if (std::ssize(materials) < needed - 1) return ToastOf("agent_gem_upgrade_tips1", needed);
    // With 3 needed, the gem itself counts as one, so 2 others are used, even if 5 are free. The
    // max keeps the size from going below 0.
    materials.resize(std::max(needed - 1, 0));
    // Uuid and materials are copied, since the answer comes later and mGem may have changed by
    // then.
    const auto upgrade = [&gems, uuid = mGem->Uuid, materials] { gems.SendUpgradeGem(uuid, materials); };
    // "Merge {0} of these into one of the next level: {1}?"
    UIManager::CreateConfirmAlert(Lang::GetString("agent_gem_upgrade_tips2", needed, mGem->Name()), {&gems, upgrade});
}
