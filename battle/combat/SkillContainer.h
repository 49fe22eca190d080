#pragma once
// The player's skills in a battle. Each is an invisible unit that carries the skill's weapon and fires it where the
// player taps.

#include <optional>

#include "assets/bundles/AssetPathUtils.h"
#include "battle/combat/BattleContainer.h"
#include "battle/combat/CfgRecord.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/SafeAction.h"
#include "engine/math/Vector.h"

class RTSActiveEntity;
class RTSVirtualHeroEntity;
enum class WeaponType;
struct UnitList;

class SkillContainer : public BattleContainer {
public:
    // The order to move, the morale that it costs, and how much dearer each use makes the next ones.
    static constexpr int32_t RTS_MOVE_SKILL = 19998, RTS_MOVE_SKILL_MORALCOST = 10, RTS_MOVE_SKILL_MORALCOST_STEP = 5;
    using Place = std::optional<Vector3>;

    static Ptr<SkillContainer> OfScene();  // of the real-time battle layer

    // What a tap does while a skill is selected. Each tap calls OnAnyClick first, then that of the unit or the ground,
    // and OnPostClick last.
    Callback<Ptr<RTSActiveEntity>> OnEntityClick;
    Callback<Place> OnGroundClick, OnAnyClick;
    void OnPostClick(Place position);

    void OnSelectedSkill(int32_t skillId);
    void ClearSkillId() { mSelectedSkillId = -1; }
    int32_t SelectedSkillId() const { return mSelectedSkillId; }
    void ReleaseSkill(Ptr<RTSActiveEntity> target, Place position);

    // Of two heroes with one skill the stronger counts. The move skill has no hero.
    void AddSkill(int32_t skillId, float skillValue, Ptr<RTSVirtualHeroEntity> hero);

    // What follows a skill, once it has fired.
    CfgRecord<RTSCfgEffect> GetSpawnEffectCfg(const std::string& name) const;
    void LaunchSpawnSkill(const std::string& name, const Vector3& position);
    void AddSpawnedSkillAndLaunch(const std::string& weaponName, Ptr<RTSActiveEntity> parentSkill);

    // While a skill is dragged: the picture at the finger, and the enemies that flash.
    AssetPathUtils::AssetName GetDragIndicatorResourceNames(int32_t skillId) const;
    void CheckDamageSkill(const Vector3& position);

    void SetMoveSkillLevel(int32_t level) { mMoveSkillLevel = level; }  // by its building
    static void UseMoveSkill();  // only counts the use, which makes the next one dearer
    static int32_t GetMoveCost();

    void ClearOnExiting() override;
    void ClearOnLeave() override;

private:
    Ref<RTSActiveEntity> CreateSkillEntity(const std::string& weaponId, Ptr<RTSVirtualHeroEntity> hero,
                                           bool isMoveSkill, WeaponType weaponType);
    void AddFollowingSkill(const RTSCfgEffect& effect, Ptr<RTSVirtualHeroEntity> hero);
    void Launch(RTSActiveEntity& entity, const Vector3& position);
    Ptr<RTSActiveEntity> SelectedEntity() const;  // none unless it can be released
    Place SnapToClicked(Place position) const;
    bool Fire(RTSActiveEntity& entity, Ptr<RTSActiveEntity> target, Place& position);
    bool ReleaseSkillByHero(RTSActiveEntity& entity, Ptr<RTSActiveEntity> target, const Place& position,
                            RTSActiveEntity& hero);
    void ReleaseSkillByItself(RTSActiveEntity& entity, Ptr<RTSActiveEntity> target, Place& position);
    void Flash(RTSActiveEntity& entity, const Vector3& position, float radius, Ptr<RTSActiveEntity> excluded);

    void ReleaseOnUnit(Ptr<RTSActiveEntity> entity);
    void OnUnitTapped(Ptr<RTSActiveEntity> target);
    void OnGroundTapped(Place position);

    int32_t mSelectedSkillId = -1, mMoveSkillLevel = 1;
    OrderedMap<int32_t, Ref<RTSActiveEntity>> mSkills;
    OrderedMap<int32_t, float> mStrengths;
    // What follows skills. Those that an effect starts have their weapon's id, and follow-up skills their effect's: so
    // a stronger hero's follow-up skill replaces that of a weaker one.
    OrderedMap<std::string, Ref<RTSActiveEntity>> mSpawnedSkills;
    Ref<UnitList> mAttackers;  // those alive when the last skill was released, for all skills
    Ref<RTSActiveEntity> mTappedUnit;
    bool mIsGroundTapped = false;
};
