#pragma once
// The base class for everything that takes part in a real-time battle: units on the ground, and their commanders.

#include "battle/units/properties/BattleEntityStateProperty.h"
#include "scene/core/SceneEntity.h"
#include "scene/properties/HangPointProperty.h"

class GroupMemberProperty;
class RTSBattleLayer;

class BattleEntity : public SceneEntity {
public:
    BattleEntity();

    ::BattleEntityType BattleEntityType = ::BattleEntityType::None;
    EnumRTSFaction Faction = EnumRTSFaction::Neutrality;  // nothing sets or reads it yet
    Ref<RoutineObjectProperty> Routine;                   // the scene's
    const Ref<BattleEntityStateProperty> EntityState;

    Ptr<RTSBattleLayer> BattleLayer() const { return mBattleLayer; }
    Ptr<RenderNodesProperty> Render() const { return mRender; }  // none before its start action has made it
    const std::string& Name() const;
    GroupMemberProperty& GroupMembers();  // made at the first call, as few are drawn as a group

    void SetSceneContext(SceneObjectContext& context) override;
    virtual void SetBattleEntityType(::BattleEntityType type) { BattleEntityType = type; }
    // Starts the behaviour of its type.
    void SetStartState(StateActionType startAction) { EntityState->OnInitialize(startAction); }
    void CreateRenderRoot(const std::string& name);
    void LocateByCamera();  // the camera moves to it

    // Only commanders implement these, for their whole groups; the last one only those of the computer's heroes. Nobody
    // calls that one yet.
    virtual void AddStateForTroopsAndHero(BattleEntityStateType state) {}
    virtual bool IsStateForTroopsAndHero(BattleEntityStateType state) const { return false; }
    virtual void RemoveStateForTroopsAndHero(BattleEntityStateType state) {}

    void Clear() override;

protected:
    // Runs it in place of the last one with this name.
    void RunProcess(const char* name, ::Routine routine);

    Ref<RenderNodesProperty> mRender;

private:
    RTSBattleLayer* mBattleLayer = nullptr;
    Ref<GroupMemberProperty> mGroupMembers;
};
