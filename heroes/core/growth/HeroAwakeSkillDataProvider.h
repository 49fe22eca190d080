#pragma once
// What awake skills there are, what their levels give, and the requests by which heroes learn, raise and forget them.

#include "app/KelBaseSystem.h"
#include "heroes/core/HeroCommands.h"
#include "heroes/core/skills/Skills.h"

class HeroSystem;

class HeroAwakeSkillDataProvider : public KelSystemController<HeroSystem> {
public:
    using KelSystemController::KelSystemController;
    static constexpr int32_t SlotCount = 3;

    // ---- the table. What it lacks is 0, or empty ----
    static Ptr<const AwakeskillConfigLine> GetAwakeSkillCfgBySkillId(int32_t skillId) {
        return AwakeskillConfig::LastBy<&AwakeskillConfigLine::Skill_Id>(skillId);
    }
    static std::vector<AwakeSkillUpgradeInfo> GetAwakeSkillUpgradeInfosBySkillId(int32_t skillId);
    static int32_t GetMaxLevelBySkillId(int32_t skillId);
    static float GetAwakeSkillEffectValue(int32_t skillId, int32_t level);
    static int32_t GetAwakeSkillPowerBySkillId(int32_t skillId, int32_t level);
    static int32_t GetExpByUpgradeConsumeItemId(int32_t skillId, int32_t itemId);
    static ItemPresenterInfoList GetLevelUpConsumeBySkillId(int32_t skillId);  // their counts are the experience of one
    static Ref<ItemPresenterInfo> GetActiveItemBySkillId(int32_t skillId);     // its book
    static OrderedMap<int32_t, std::string> GetAwakeSkillLevelDetail(int32_t skillId);  // values by level
    // The awake skills for the areas of the hero's own skills; unless showAll, only those whose book is in the bag.
    static std::vector<int32_t> GetEnableAwakeSkillListByHero(const HeroCardInfo& hero, bool showAll = true);

    // ---- experience ----
    struct Progress {
        int32_t Level = 0, Exp = 0;
    };
    static Progress CaclExp(int32_t skillId, Progress from, int64_t extraExp);
    static int32_t GetNeedExp(int32_t skillId, int32_t level);  // to the next level
    static int32_t GetMaxLevelNeedExp(const AwakeSkill& skill);

    static void ShowAwakeSkillDetail(int32_t skillId, int32_t level);

    // ---- requests. Slots count from 0 ----
    void Learn(const std::string& heroUuid, int32_t slot, int32_t bookId, Callback<> whenDone);
    void Upgrade(const std::string& heroUuid, int32_t slot, const HeroCardCounts& items, Callback<> whenDone);
    void Forget(const std::string& heroUuid, int32_t slot, Callback<> whenDone);
    // These show what forgetting gives back, and go on if he confirms. The first passes the item needed and its count.
    void PreviewForget(const std::string& heroUuid, int32_t slot, Callback<int32_t, int32_t> onConfirm);
    void ForgetAwakeSkillPreview(const std::string& uuids, Callback<> onConfirm);  // "a|b": heroes about to be consumed
    void PreviewForgetAll(const std::string& uuids, const std::string& title, const std::string& button,
                          Callback<> onConfirm);

private:
    void UpdateSlot(const std::string& heroUuid, int32_t slot, const SFSObject& info);
};
