#pragma once
// A gem for the equipment of the lord's profession. One that changes is replaced by a new object: hold its uuid, and
// ask AgentGemControl for it.

#include "config/types/GameEffect.h"
#include "ui/items/ItemPresenterInfo.h"

class SFSObject;
struct Agent_GemConfigLine;

class AgentGemInfo : public ItemPresenterInfo {
public:
    explicit AgentGemInfo(int32_t id, int64_t count = 0);  // one that is only shown
    AgentGemInfo(const SFSObject& data, bool isOwned);

    const Agent_GemConfigLine* Config = nullptr;  // none for an unknown gem: lists leave it out
    std::string Uuid;                             // of one that he owns
    int32_t Slot = 0;                             // where it sits; 0: in none
    int32_t EquipId = 0;
    GameEffect EffectType{};
    float EffectValue = 0;
    int32_t Level = 0;

    std::string Name() const override;
    std::string Desc() const override;
    int32_t Color() const override;

private:
    void InitItemPresenterInfo(int32_t id);
};
using AgentGems = RefList<AgentGemInfo>;
