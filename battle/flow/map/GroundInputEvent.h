#pragma once
// What the player does on the ground of a battle: sends in a hero's troops, or casts a skill.

#include <map>
#include <vector>

#include "engine/core/SafeAction.h"
#include "engine/math/Vector.h"
#include "scene/properties/processes/ProcessProperty.h"

class AssetBundleRenderProperty;
class GroundInputEntity;
class GroundInputProperty;
class IEventTriggerInterface;
class RTSBattleLayer;
class RTSVirtualHeroEntity;

class GroundInputEvent : public Counted {
public:
    std::vector<std::string> AlreadySentTroopIds;  // uuids of heroes
    SafeAction<std::string> AfterSendTroop;
    SafeAction<> OnSelectTroopId;

    const std::string& SelectedTroopUuid() const { return mSelectedHeroUuid; }
    void SetSelectedTroopUuid(std::string uuid);
    void ClearSelectedTroopId() { mSelectedHeroUuid.clear(); }

    void EnterBattleMap(RTSBattleLayer* layer);
    void InvokeGroundInputEvent(Ptr<IEventTriggerInterface> trigger);  // a place for troops was tapped
    void ClearContainer();

private:
    struct Landing {
        Weak<GroundInputEntity> place;
        Weak<RTSVirtualHeroEntity> hero;
        Vector3 position;
    };
    void SendTroop(Ptr<GroundInputProperty> place, Vector3 position);
    Routine Deploy();

    RTSBattleLayer* mBattleLayer = nullptr;
    std::string mSelectedHeroUuid;
    std::vector<Landing> mLandings;
    Ref<LinkedProcessProperty> mProcess = Make<LinkedProcessProperty>();
};

class RTSSkillAction : public Counted {
public:
    void SetBattleLayer(RTSBattleLayer* layer) { mBattleLayer = layer; }
    // False: the selected skill has taken the tap. Nobody asks for that yet.
    bool EmptyClick(Vector3 position);
    bool AnyClick(Vector3 position);
    void OnDragSkill(int32_t skillId, Vector2 screenPosition);
    void OnDragSkillEnd(int32_t skillId);
    void ClearOnExiting();

private:
    bool IsOutsideMap(Vector3 position) const;
    Ptr<AssetBundleRenderProperty> DragIndicator(int32_t skillId);

    RTSBattleLayer* mBattleLayer = nullptr;
    std::map<int32_t, Ref<AssetBundleRenderProperty>> mSkillDragIndicator;
};
