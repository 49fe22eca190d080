/*
 * Holds the qualifications of each profession and keeps them in step with the server. The tables
 * must be loaded first, because replies only fill entries that exist already, found by id in the
 * current profession's list. Each request runs through Send, which applies the reply and then
 * calls back. QualificationEffects is the sum that PlayerAgentEffectProvider reads: the login data
 * fills it, and later it is worked out from the list when the panel's data arrives or previews are
 * taken over.
 */
#include "player/profession/AgentQualificationController.h"

#include "city/items/ItemSystem.h"
#include "city/items/bag/BagItemMgr.h"
#include "config/general/LordTables.h"
#include "engine/text/Parse.h"
#include "net/Command.h"
#include "player/PlayerSystem.h"
#include "player/models/PlayerModel.h"
#include "player/profession/PlayerAgentEffectProvider.h"
#include "ui/alerts/ToastOf.h"

bool AgentQualificationInfo::IsUnlock() const { return Me().Level.Value() >= UnLockLevel; }

// A record without a preview removes the old one.
void AgentQualificationInfo::ParseFrom(const SFSObject& data) {
    // A record without "e" keeps the effect he has, while a missing "ev" is read as 0.
    if (data.ContainsKey("e")) CurEffectType = static_cast<GameEffect>(data.EnsureGetUtfStringAsInt("e", 0));
    PreviewEffectType = static_cast<GameEffect>(data.EnsureGetUtfStringAsInt("ev", 0));
    data.Take("v", CurEffectValue).Take("l", IsLock);
    data.Read("vv", PreviewEffectValue).Read("qal", CurColor).Read("eqal", PreColor);
}

// ---- of his profession ----

void AgentQualificationController::InitQualificationConfig() {
    // Clearing first keeps a second run from doubling the entries. The new entries start blank,
    // without the locks and effects that replies had set.
    QualificationDic.Clear();
    QualificationEffectPoolDic.Clear();
    for (const Agent_QualificationConfigLine& row : Agent_QualificationConfig::DataList()) {
        const auto made = Make<AgentQualificationInfo>();
        made->QualificationId = row.Id;
        made->UnLockLevel = row.Unlock_Lv;
        QualificationDic[static_cast<EnumPlayerAgentType>(row.Profession)].push_back(made);
    }
    // The pools point at the table's own rows, so those must stay in place as long as the pools
    // are used.
    for (const Agent_Qualification_EffectConfigLine& row : Agent_Qualification_EffectConfig::DataList())
        QualificationEffectPoolDic[static_cast<EnumPlayerAgentType>(row.Profession)].push_back(&row);
}

// The list is a copy, but its entries are shared with QualificationDic. ReadLocks relies on this
// when it changes IsLock through the copy.
RefList<AgentQualificationInfo> AgentQualificationController::GetCurAgentQualificationList() const {
    return QualificationDic.Get(PlayerAgents().CurAgentType);
}

// Looks only through the current profession. An id of another one gives null, which the callers
// check.
Ptr<AgentQualificationInfo> AgentQualificationController::GetAgentQualificationById(int32_t id) const {
    for (const Ref<AgentQualificationInfo>& info : GetCurAgentQualificationList())
        if (info->QualificationId == id) return info;
    return nullptr;
}

AgentQualificationController::Pool AgentQualificationController::GetCurQualificationPoolList() const {
    return QualificationEffectPoolDic.Get(PlayerAgents().CurAgentType);
}

bool AgentQualificationController::GetHighLevelQualificationUnLock() {
    constexpr int32_t bestColor = 5;
    // All three must hold for the same entry. A locked one of the best colour doesn't count, since
    // a reset leaves it alone.
    return std::ranges::any_of(GetCurAgentQualificationList(), [](const auto& info) {
        return info->IsUnlock() && !info->IsLock && info->CurColor == bestColor;
    });
}

// ---- requests ----

void AgentQualificationController::Send(Command request, const char* toast, Callback<> onDone, bool unlocks) {
    // The callback comes last, so it sees the prices, entries and counts that the reply has just
    // set.
    const auto onReply = [=, this](const SFSObject& reply) {
        if (toast) ToastOf(toast);
        Apply(reply, unlocks);
        onDone();
    };
    request.Send({this, onReply});
}

// Wraps the callback so that the sum is renewed after Apply and before the caller hears of it.
Callback<> AgentQualificationController::UpdateEffectsThen(Callback<> onDone) {
    const auto update = [this, onDone] {
        UpdateEffects();
        onDone();
    };
    return {this, update};
}

void AgentQualificationController::SendQualificationPanelDataCmd(Callback<> onDone) {
    // He may have changed his profession.
    Send(Command("open.qualification").Loading(), /*toast=*/nullptr, UpdateEffectsThen(std::move(onDone)));
}

// The item's id comes with the price in a reply, so the panel's data must have been asked for
// before. If the bag gives no item, nothing is sent and onDone isn't called. The effects aren't
// summed again, as a reset only rolls previews.
void AgentQualificationController::SendResetQualificationCmd(Callback<> onDone) {
    const Ptr<ItemInfo> item = Bag().EnsureGetItemById(QualificationItemId);
    if (!item) return;
    Command request("reset.qualification");
    request.PutUtfString("uuid", item->UUID);
    Send(request.Waiting(), "agent_qualification_22", std::move(onDone));  // "Look at what you could have."
}

void AgentQualificationController::SendReplaceQualificationCmd(Callback<> onDone) {
    // "The new effects count..."
    Send(Command("replace.qualification").Waiting(), "agent_qualification_23", UpdateEffectsThen(std::move(onDone)));
}

void AgentQualificationController::SendLockQualificationCmd(int32_t id, Callback<> onDone) {
    Command request("lock.qualification");
    request.PutInt("id", id);
    Send(request.Waiting(), "agent_qualification_21", std::move(onDone));  // "Locked."
}

void AgentQualificationController::SendUnLockQualificationCmd(int32_t id, Callback<> onDone) {
    Command request("unlock.qualification");
    request.PutInt("id", id);
    Send(request.Waiting(), "166147", std::move(onDone), /*unlocks=*/true);  // "Unlocked."
}

// ---- replies ----

// All five take the same keys, of which each reply has some. "item" is a price in the panel's, and what is left in the
// bag after a reset.
void AgentQualificationController::Apply(const SFSObject& reply, bool unlocks) {
    ReadPrices(reply);
    // The type tells the two meanings of "item" apart: only an object is a bag update.
    if (reply.GetData("item").Is<SFSObject>()) Bag().UpdateItemCount(reply.GetSFSObject("item"));
    mParentSystem.PlayerInfo.UpdateGold(reply);

    if (const SFSArray lines = reply.GetSFSArray("ea")) {
        // A count above 0 makes IsListKnown true, which UpdateEffects waits for.
        TotalQualificationCount = lines.Size();
        for (const SFSObject& line : lines.Objects())
            if (const auto info = GetAgentQualificationById(line.EnsureGetInt("id"))) info->ParseFrom(line);
    }
    // This follows the records because they can set IsLock as well, so "la" has the last word. The
    // counting below needs both to be done.
    ReadLocks(reply, unlocks);
    CountLocksAndPreviews();
}

// "la" names locked ones: all of them after an unlock.
void AgentQualificationController::ReadLocks(const SFSObject& reply, bool unlocks) {
    // "la" can only set locks, so an unlock has to clear them all first. If 1 and 2 were locked
    // and 2 is opened, "la" names 1: both are cleared, then 1 is locked again. Without the
    // clearing, 2 would stay locked.
    if (unlocks)
        for (const Ref<AgentQualificationInfo>& info : GetCurAgentQualificationList()) info->IsLock = false;
    if (const SFSValue locked = reply.GetData("la"))
        for (const SFSValue& id : locked.Elements())
            if (const auto info = GetAgentQualificationById(id.ToInt())) info->IsLock = true;
}

void AgentQualificationController::ReadPrices(const SFSObject& reply) {
    reply.Take("ll", LockQualificationMaxCount);
    // Exactly two numbers make a price: "200;3" means 3 of item 200. With any other number of
    // them, the last known price stays.
    if (const auto price = ParseNumbers(reply.EnsureGetUtfString("item"), ';'); price.size() == 2) {
        QualificationItemId = price[0];
        QualificationItemCount = price[1];
    }
    if (reply.ContainsKey("g")) LockNeedGoldList = ParseNumbers(reply.EnsureGetUtfString("g"));
}

void AgentQualificationController::CountLocksAndPreviews() {
    const RefList<AgentQualificationInfo> list = GetCurAgentQualificationList();
    // Without a list both results keep their old values.
    if (list.empty()) return;
    CurLockQualificationCount = static_cast<int32_t>(std::ranges::count(list, true, &AgentQualificationInfo::IsLock));
    HaveQualificationCanReplace =
        std::ranges::any_of(list, [](const auto& info) { return info->PreviewEffectType != GameEffect::None_Effect; });
}

// ---- what they grant ----

void AgentQualificationController::ParsePushInit(const SFSObject& data) {
    // Data without "ea" leaves the sum alone, while an empty "ea" clears it.
    if (!data.ContainsKey("ea")) return;
    QualificationEffects.clear();
    // Several places may grant the same effect, so values add up: 1.5 and 2 give 3.5.
    for (const SFSObject& effect : data.GetSFSArray("ea").Objects())
        QualificationEffects[static_cast<GameEffect>(effect.EnsureGetUtfStringAsInt("e", 0))] +=
            effect.EnsureGetFloat("v");
}

// A count of 0 makes IsListKnown false, so UpdateEffects won't fill the sum from old entries
// before a reply lists the new profession's.
void AgentQualificationController::ForgetProfession() {
    QualificationEffects.clear();
    TotalQualificationCount = 0;
}

// Until a reply has listed them, what the login told stays.
void AgentQualificationController::UpdateEffects() {
    const RefList<AgentQualificationInfo> list = GetCurAgentQualificationList();
    if (list.empty() || !IsListKnown()) return;
    // The sum is built from nothing, so an effect that has been replaced doesn't linger in it.
    QualificationEffects.clear();
    for (const Ref<AgentQualificationInfo>& info : list)
        if (info->CurEffectType != GameEffect::None_Effect)
            QualificationEffects[info->CurEffectType] += info->CurEffectValue;
}
