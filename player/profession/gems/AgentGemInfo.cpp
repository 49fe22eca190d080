/*
 * Builds a gem from an id, a server record or a reward record. All of them go through
 * InitItemPresenterInfo, which takes level, icon and effect from the config, so only id, count,
 * uuid and slot come from outside.
 */
#include "player/profession/gems/AgentGemInfo.h"

#include "app/localization/Lang.h"
#include "config/general/LordTables.h"
#include "engine/text/Parse.h"
#include "net/data/SFSObject.h"

AgentGemInfo::AgentGemInfo(int32_t id, int64_t count) {
    InitItemPresenterInfo(id);
    Count.SetValue(count);
}

// A gem that he owns comes with "sid", "uuid" and "slot"; one in a reward with "id" and "num".
AgentGemInfo::AgentGemInfo(const SFSObject& data, bool isOwned) {
    InitItemPresenterInfo(data.EnsureGetInt(isOwned ? "sid" : "id"));
    // An owned gem is a single piece with its own uuid, so its count is 1.
    Count.SetValue(isOwned ? 1 : data.EnsureGetInt("num"));
    if (isOwned) data.Read("uuid", Uuid).Read("slot", Slot);
}

void AgentGemInfo::InitItemPresenterInfo(int32_t id) {
    Category = EnumItemPresenterCategory::AgentGem;
    RewardType = EnumRewardType::R_PlayGem;
    Config = Agent_GemConfig::GetDataById(id).Raw();
    // An unknown id stops here: Level and effect keep their defaults, and the name, description
    // and color fall back to empty text and 0.
    if (!Config) return;
    Id = id;
    Level = Config->Level;
    SetIcon(std::string(Config->Icon));
    if (const auto effects = ParsePairs<float>(Config->Effect); effects.size() == 1) {  // as all gems have
        EffectType = static_cast<GameEffect>(effects[0].first);
        EffectValue = effects[0].second;
    }
}

std::string AgentGemInfo::Name() const { return Config ? Lang::GetString(Config->Name) : ""; }
std::string AgentGemInfo::Desc() const { return Config ? Lang::GetString(Config->Desc) : ""; }
int32_t AgentGemInfo::Color() const { return Config ? Config->Color : 0; }
