/*
 * Sends the requests for taking a profession, learning skills and activating a special skill, and
 * applies the replies to PlayerAgents(), the bag and the qualification controller. Nothing changes
 * on sending except the saved choice of skills; the rest waits for the reply, whose handler
 * finishes before the caller's callback hears true. The order inside the reply handlers matters,
 * because prices, the current type and the skill in use are overwritten by the same replies that
 * depend on them.
 */
#include "player/profession/PlayerAgentHandlers.h"

#include "app/localization/Lang.h"
#include "city/items/ItemSystem.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/rewards/RewardItemFactory.h"
#include "engine/text/Join.h"
#include "engine/text/Parse.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "net/Command.h"
#include "player/PlayerSystem.h"
#include "player/models/PlayerModel.h"
#include "player/profession/AgentQualificationController.h"
#include "player/profession/PlayerAgentEffectProvider.h"
#include "player/profession/gems/AgentGemControl.h"
#include "ui/alerts/ToastOf.h"
#include "ui/core/UIManager.h"

namespace {

// The callback is told how it ended, and the player why it failed.
Command AgentRequest(const char* name, const Callback<bool>& onEnd) {
    return Command(name).Waiting().OnError(ToastErrorThen(onEnd));
}

// Gives the first fitting skill in the list's order, or null. The projection hands `fits` the
// formula's ids instead of the skill, so both the exact and the any-order search can use it.
template <class Test>
Ptr<AgentSpecSkill> SpecSkillWhoseFormula(const PlayerAgentInfo& agent, Test&& fits) {
    const auto found = std::ranges::find_if(agent.SpecSkillList, fits, &AgentSpecSkill::GetConfigFormula);
    return found == agent.SpecSkillList.end() ? nullptr : Ptr<AgentSpecSkill>(*found);
}

}  // namespace

// ---- professions ----

void PlayerAgentChooseHandler::OnReady2ChangeAgent(Callback<ItemPresenterInfoList> onReturn) {
    // A list that is still fresh is handed over at once, before this call returns; otherwise the
    // callback runs when the reply comes. The flag falls only in the reply, so a request that
    // fails leaves the list old and the next call asks again.
    if (!mIsReturnListOld) return onReturn(mReturnList);
    const auto onReply = [this, onReturn](const SFSObject& reply) {
        mIsReturnListOld = false;
        mReturnList = RewardItemFactory::Parse2RewardList(reply.GetSFSArray("ra"));
        onReturn(mReturnList);
    };
    Command("get.profession.return").LeadsOn().Send({this, onReply});
}

void PlayerAgentChooseHandler::DoChooseAgent(EnumPlayerAgentType type, Callback<bool> onChosen) {
    // Asked before sending: once the reply has set the new type, a first choice could no longer be
    // told from a change, and it would be charged.
    const bool isChange = PlayerAgents().HasSelectedAgent();
    const auto onReply = [=, this](const SFSObject& reply) {
        OnAgentChosen(reply, isChange);
        onChosen(true);
    };
    AgentRequest("choose.profession", onChosen).PutInt("t", static_cast<int32_t>(type)).Send({this, onReply});
}

void PlayerAgentChooseHandler::OnAgentChosen(const SFSObject& reply, bool isChange) {
    PlayerAgentEffectProvider& agents = PlayerAgents();
    ForgetReturnList();
    // The saved ids are skills of the profession he leaves, so they mustn't come back as the
    // choice for the new one.
    ForgetSavedChoice();
    // The type goes first, because the toast below names whichever profession is current by then.
    reply.Read("t", agents.CurAgentType);
    if (const SFSObject profession = reply.GetSFSObject("profession")) agents.ParseAgentData(profession);
    if (isChange) {  // the first choice is free
        // This is the next price, which the reply has just told. Its "items" then correct the count.
        const Ref<ItemInfo> price = agents.GetChangeAgentNeedItem();
        Bag().ConsumeManyItem(price->Id, price->Count.Value());
    }
    for (const SFSObject& stack : reply.GetSFSArray("items").Objects())
        Bag().UpdateItemInfo(stack.EnsureGetUtfStringAsInt("itemId", 0), stack);
    // Comes before ParsePushInit, so that the old profession's lines go and those of this reply
    // stay.
    mParentSystem.AgentQualificationCtrl.ForgetProfession();
    // If he has had this profession before, what he rolled then counts again.
    if (const SFSObject earned = reply.GetSFSObject("pr_qa"))
        mParentSystem.AgentQualificationCtrl.ParsePushInit(earned);
    // "Your profession: {0}"
    if (const Ptr<PlayerAgentInfo> agent = agents.GetCurrentAgentInfo()) ToastOf(163238, agent->Name);
    if (const SFSObject gems = reply.GetSFSObject("pr_gem")) {
        // The gems are updated before their effects, both from the same object. Without "pr_gem"
        // neither step runs.
        agents.AgentGemControl.UpdateGemInfos(gems);
        agents.AgentGemControl.UpdateGemEffects(gems);
    }
}

void PlayerAgentChooseHandler::ForgetSavedChoice() {
    UserDefaultSecured::SetStringForKey(PlayerAgentHandler::GetSaveKey(), "");
    UserDefaultSecured::Flush();
}

// ---- learning ----

void PlayerAgentHandler::DoUpgradeAgenNormalSkill(int32_t skillId, Callback<bool> onUpgrade) {
    const auto onReply = [=, this](const SFSObject& reply) {
        OnUpgraded(reply, skillId);
        onUpgrade(true);
    };
    // Skill ids travel as text, here and in "choose.special.profession", while the type of a
    // profession goes as an int.
    AgentRequest("upgrade.profession", onUpgrade).PutUtfString("s_id", std::to_string(skillId)).Send({this, onReply});
}

// He pays what the skill asked for until now: the reply tells the next price.
void PlayerAgentHandler::OnUpgraded(const SFSObject& reply, int32_t skillId) {
    const auto skill = Cast<AgentNormalSkill>(PlayerAgents().GetSkill(skillId));
    if (!skill) return;
    // Must run before ParseFrom, which clears this map and fills it with the goods for the level
    // after.
    for (const auto& [id, count] : skill->UpgradeCondition.UpgradeNeedItemsMap) Bag().ConsumeManyItem(id, count);
    skill->ParseFrom(reply);
    // After ParseFrom, so that the toast tells the level he has just reached.
    UIManager::CreateToast(Lang::GetString("upgrade_success") + "\n" +
                           Lang::GetString("airforce_tech_finish_desc", skill->Name(), skill->Level.Value()));
    const Ptr<PlayerAgentInfo> agent = PlayerAgents().GetCurrentAgentInfo();
    if (agent && agent->CurUsingSpecSkill) agent->CurUsingSpecSkill->ResetLevel();  // it may be made of this one
}

// ---- special skills ----

void PlayerAgentHandler::DoChooseSpecSkill(int32_t specSkillId, Callback<bool> onChoose) {
    const auto onReply = [=, this](const SFSObject& reply) {
        OnSpecSkillChosen(reply);
        onChoose(true);
    };
    AgentRequest("choose.special.profession", onChoose)
        .PutUtfString("s_id", std::to_string(specSkillId))
        .Send({this, onReply});
}

void PlayerAgentHandler::OnSpecSkillChosen(const SFSObject& reply) {
    // The server's id decides which skill goes into use, not the one that was asked for.
    const int32_t chosen = reply.EnsureGetUtfStringAsInt("s_id", 0);
    // The skill goes into use before its effects are parsed, since those are meant for the one in
    // use.
    PlayerAgents().SetActiveSpecSkill(chosen);
    PlayerAgents().SetCurrentUsingSpecSkill(chosen);
    PlayerAgents().ParseCurrentSpecSkillData(reply.GetSFSArray("ea"));
}

void PlayerAgentHandler::DoTryActiveSpecSkill(const SkillIds& skillIds, Callback<bool> onActive) {
    const Ptr<PlayerAgentInfo> agent = PlayerAgents().GetCurrentAgentInfo();
    // An empty list also passes here, as no id in it is unlearned.
    if (AreAllLearned(skillIds)) {
        // Saved before any request, so the three stay chosen for GetSkillListInSlot even if they
        // make nothing or the server refuses.
        SaveChoice(skillIds);
        if (const Ptr<AgentSpecSkill> made = IsValidActiveFormula(skillIds))
            return DoChooseSpecSkill(made->Id, onActive);
        return onActive(true);  // they make nothing, and the special skill in use stays
    }
    // One of them isn't learned. The page never offers such skills.
    if (agent && agent->CurUsingSpecSkill && agent->CurUsingSpecSkill->Id != agent->DefaultActiveSpecSkillId)
        DoChooseSpecSkill(agent->DefaultActiveSpecSkillId, onActive);
}

// An id that PlayerAgents() doesn't know counts as not learned.
bool PlayerAgentHandler::AreAllLearned(const SkillIds& skillIds) const {
    return std::ranges::all_of(skillIds, [](int32_t id) {
        const Ptr<AbsAgentSkill> skill = PlayerAgents().GetSkill(id);
        return skill && skill->IsActived();
    });
}

// Searches only the current profession, and gives null if he has none.
Ptr<AgentSpecSkill> PlayerAgentHandler::IsValidActiveFormula(const SkillIds& chosen) const {
    const Ptr<PlayerAgentInfo> agent = PlayerAgents().GetCurrentAgentInfo();
    if (!agent) return nullptr;
    return SpecSkillWhoseFormula(*agent, [&](const SkillIds& formula) { return IsValidFormula(chosen, formula); });
}

// With equal sizes and a formula of different ids, a doubled id in `chosen` must leave one of the
// formula's out: {1, 1, 2} against {1, 2, 3} fails on 3.
bool PlayerAgentHandler::IsValidFormula(const SkillIds& chosen, const SkillIds& formula) {
    return chosen.size() == formula.size() &&
           std::ranges::all_of(formula, [&](int32_t id) { return std::ranges::count(chosen, id) > 0; });
}

// Unlike IsValidActiveFormula, this looks through all professions and compares the order too: {3,
// 1, 2} doesn't find a skill whose formula is {1, 2, 3}.
Ptr<AgentSpecSkill> PlayerAgentHandler::GetAgentSpecSkill(const SkillIds& formula) const {
    const auto isSame = [&](const SkillIds& other) { return other == formula; };
    for (const Ref<PlayerAgentInfo>& agent : PlayerAgents().AllAgentList())
        if (const Ptr<AgentSpecSkill> skill = SpecSkillWhoseFormula(*agent, isSame)) return skill;
    return nullptr;
}

// ---- his last choice ----

std::string PlayerAgentHandler::GetSaveKey() { return "PlayerAgentSpecialSkill_SkillList" + Me().Uid; }

// Empty entries are kept, so each skill stays at the position it was saved in, and callers must
// check every entry for null.
RefList<AgentNormalSkill> PlayerAgentHandler::GetSkillListInSlot() const {
    RefList<AgentNormalSkill> skills;
    for (int32_t id : ParseNumbers(UserDefaultSecured::GetStringForKey(GetSaveKey()), ','))
        skills.push_back(Cast<AgentNormalSkill>(PlayerAgents().GetSkill(id)));
    return skills;
}

// The key ends with the player's Uid, so accounts that share a device keep separate choices.
void PlayerAgentHandler::SaveChoice(const SkillIds& skillIds) const {
    UserDefaultSecured::SetStringForKey(GetSaveKey(), Join(skillIds, ","));
    UserDefaultSecured::Flush();
}
