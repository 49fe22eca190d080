#pragma once
// A profession of the lord: its skills, of which three learned ones make a special one, and its equipment with gems.
// PlayerAgentEffectProvider makes one for each, and tells them what the server says.

#include "config/ConfigEnums.h"
#include "config/types/AttributeType.h"
#include "config/types/GameEffect.h"
#include "engine/core/OrderedMap.h"
#include "engine/reactive/ReactiveProperty.h"

class AgentGemInfo;
class ItemInfo;
class PlayerAgentEffectProvider;
class SFSArray;
class SFSObject;
struct Agent_ConfigConfigLine;
struct Agent_SkillConfigLine;
struct Agent_SlotConfigLine;
struct Agent_Special_SkillConfigLine;
struct Information;
template <class T>
struct ValueArray;

PlayerAgentEffectProvider& PlayerAgents();

class AbsAgentSkill : public Counted {
public:
    const int32_t Id;
    const int32_t MaxLevel;
    ReactiveProperty<int32_t> Level;  // for SetLevel to change
    GameEffect GameEffectId{};        // only the server tells it; the value is also in the table
    float GameEffectValue = 0;

    virtual std::string Name() const = 0;
    virtual std::string Desc() = 0;
    virtual std::string Icon() const = 0;
    virtual bool IsActived() const = 0;
    virtual void ResetUpgradeCondition() {}
    void SetLevel(int32_t level);  // with the effect that its table has for it; one without a row is ignored

protected:
    using Effects = std::vector<ValueArray<float>>;
    AbsAgentSkill(int32_t id, int32_t maxLevel, const Effects& effects)
        : Id(id), MaxLevel(maxLevel), mEffects(effects) {}
    float EffectAt(int32_t level) const;

private:
    const Effects& mEffects;  // by level, of a table
};

// What the next level of a skill needs.
struct UpgradeCondition {
    int32_t UnlockLv = 0;                              // of the lord
    OrderedMap<int32_t, int32_t> UpgradeNeedItemsMap;  // how many of which goods

    RefList<ItemInfo> GetUpgradeNeedItems() const;
    bool HasUnlockItem() const;
    bool IsUnlocked() const;
};

class AgentNormalSkill : public AbsAgentSkill {
public:
    explicit AgentNormalSkill(const Agent_SkillConfigLine& config);

    struct UpgradeCondition UpgradeCondition;

    std::string Name() const override;
    std::string Desc() override;        // without a number
    std::string DescWithColor() const;  // with that of its effect
    std::string Desc2() const;          // in short, as a highlight
    std::string Icon() const override;
    bool IsActived() const override { return Level.Value() > 0; }
    void ResetUpgradeCondition() override;
    float GetNextLvGameEffectValue() const;
    const Information& GetUpgradeMoreInfos() const;
    void ParseFrom(const SFSObject& data);

private:
    const Agent_SkillConfigLine& mConfig;
};

// Three learned skills make one; its level is their average.
class AgentSpecSkill : public AbsAgentSkill {
public:
    explicit AgentSpecSkill(const Agent_Special_SkillConfigLine& config);

    ReactiveProperty<bool> IsUsing;

    std::string Name() const override;
    std::string Desc() override;  // of the level that its skills give it now
    std::string Icon() const override;
    bool IsActived() const override { return mIsActive; }
    void SetActived(bool isActive) { mIsActive = isActive; }
    void ResetLevel();
    const std::vector<int32_t>& GetConfigFormula() const;

private:
    const Agent_Special_SkillConfigLine& mConfig;
    bool mIsActive = false;
};

// ---- its equipment ----

struct AgentSlotInfo {
    static constexpr int32_t COUNT_MAX = 4;  // of a piece of equipment

    const Agent_SlotConfigLine* Config;
    int32_t EquipId = 0;  // of its piece
    Ref<AgentGemInfo> GemInfo;

    std::vector<int32_t> Types() const;  // of gems that fit
};

struct AgentEquipInfo {
    static constexpr int32_t COUNT_MAX = 3;

    int32_t EquipId = 0;  // from 1
    std::vector<AgentSlotInfo> Slots;

    AgentSlotInfo* GetAgentSlotInEquipInfo(int32_t slotId);
};

class PlayerAgentInfo : public Counted {
public:
    PlayerAgentInfo(const Agent_ConfigConfigLine& config, PlayerAgentEffectProvider& provider);

    const int32_t Id;
    const EnumPlayerAgentType AgentType;
    const std::string Name, Desc, Icon, Poster;
    RefList<AgentNormalSkill> NormalSkillList;
    RefList<AgentSpecSkill> SpecSkillList;  // the default one first
    const int32_t DefaultActiveSpecSkillId;
    std::vector<std::string> ShowRecommendSkillList, ShowRecommendSkillIconList;  // its highlights
    Ref<AgentSpecSkill> CurUsingSpecSkill;
    std::vector<AgentEquipInfo> Equips;

    void SetCurrentUsingSpecSkill(int32_t skillId);
    void UpdateCurrentUsingSpecSkill(const SFSArray& effects);  // only its effect
    RefList<AgentSpecSkill> GetActiviedSpecSkillList() const;
    RefList<AgentNormalSkill> GetStrongestNormalSkillList() const;  // new ones, at their highest levels
    float GetActivedEffectValue(GameEffect effect) const;           // of its skills

    void InitAgentEquipInfos();  // empties all slots
    AgentEquipInfo* GetAgentEquipInfo(int32_t equipId);
    RefList<AgentGemInfo> GetGemInfosByEquipId(int32_t equipId);
    RefList<AgentGemInfo> GetAllGemInfosHasEquip();
};
