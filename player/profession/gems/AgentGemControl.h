#pragma once
// The player's gems: PlayerAgents().AgentGemControl. The server decides; views hear of changes as AgentGemMessages.

#include <unordered_map>

#include "app/KelBaseSystem.h"
#include "engine/core/OrderedMap.h"
#include "engine/reactive/ReactiveProperty.h"
#include "player/profession/gems/AgentGemInfo.h"

class PlayerSystem;

enum class EnumAgentMessage { None = 0, Init = 1, Equip = 2, Upgrade = 3 };
struct AgentGemMessage {
    EnumAgentMessage Message;
};

using AgentGemEffects = OrderedMap<GameEffect, float>;

class AgentGemControl : public KelSystemController<PlayerSystem> {
public:
    using KelSystemController::KelSystemController;

    ReactiveProperty<bool> IsUnEquipGem;               // nothing sets it yet: its red dots stay off
    std::unordered_map<GameEffect, float> GemEffects;  // as the server sums them up

    // ---- gems. They are known once the list was asked for; the best come first. Free ones are in no slot ----
    Ptr<AgentGemInfo> GetGemInfoByUuid(const std::string& uuid) const { return mGems.Get(uuid); }
    AgentGems GetAllAgentGemInfos() const;
    AgentGems GetAgentGemInfosForSameType(const std::vector<int32_t>& types) const;  // free ones
    bool HasGemOfTypes(const std::vector<int32_t>& types) const;                     // free ones
    // The uuids of the free gems with this id, but not this one.
    std::vector<std::string> GetNotEquipByGemId(int32_t gemId, const std::string& uuid) const;
    static int32_t Sort(const AgentGemInfo& a, const AgentGemInfo& b);  // below 0: a comes first

    // ---- effects ----
    static std::string GemAttrName(GameEffect effect);
    static std::string GemAttrValue(GameEffect effect, float value);
    static std::vector<std::pair<GameEffect, float>> GetEffectByGemInfos(const AgentGems& gems);  // one for each
    // The bonus of a piece of equipment whose slots are all filled: the level of its lowest gem decides.
    static AgentGemEffects GetEffectByGemInfosLink(int32_t minLevel, int32_t equipId, int32_t profession);
    static AgentGemEffects GetEffectByGemInfosLink(const AgentGems& gems, int32_t equipId, int32_t profession);

    // ---- from the server ----
    Ref<AgentGemInfo> UpdateOrAddToDict(const SFSObject& gem);
    void UpdateGemInfos(const SFSObject& data);
    void UpdateGemEffects(const SFSObject& data);
    void UpdateAllGemEquipInfos();  // puts them into the slots of his profession

    void SendGetGemInfos();
    void SendEquipGem(int32_t slot, const std::string& uuid);  // none takes off what is there
    void SendUpgradeGem(const std::string& uuid, const std::vector<std::string>& materials);

private:
    void OnChanged(const SFSObject& reply, EnumAgentMessage message);

    OrderedMap<std::string, Ref<AgentGemInfo>> mGems;
};
