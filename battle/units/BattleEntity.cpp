/*
 * Gives a battle entity its links to the scene, its drawn root and its named processes.
 * SetSceneContext must come before RunProcess, which runs on the scene's Routine. Clear undoes
 * these links when the entity leaves.
 */
#include "battle/units/BattleEntity.h"

#include "battle/flow/RTSBattleLayer.h"
#include "battle/units/properties/GroupMemberProperty.h"
#include "scene/camera/CameraLayer.h"
#include "scene/core/SceneContext.h"

BattleEntity::BattleEntity()
    : SceneEntity(EntityType::RTSBattleUnit), EntityState(Make<BattleEntityStateProperty>(*this)) {}

const std::string& BattleEntity::Name() const {
    // A reference is returned, so the empty name must outlive the call.
    static const std::string none;
    return mRender && mRender->Target() ? mRender->Target()->Name() : none;
}

GroupMemberProperty& BattleEntity::GroupMembers() {
    if (!mGroupMembers) mGroupMembers = Make<GroupMemberProperty>();
    return *mGroupMembers;
}

void BattleEntity::SetSceneContext(SceneObjectContext& context) {
    SceneEntity::SetSceneContext(context);
    mBattleLayer = context.Layer<RTSBattleLayer>().Raw();
    Routine = context.Routine;
    EntityState->SetRoutine(Routine);
}

void BattleEntity::CreateRenderRoot(const std::string& name) {
    mRender = Make<RenderNodesProperty>(name, EnumRTSRenderNodeAttachment::Max, EnumRTSRenderNodeBody::Max);
}

void BattleEntity::LocateByCamera() {
    constexpr float fieldOfView = 60;
    if (Ptr<CameraLayer> cameras = SceneContext().Layer<CameraLayer>(); cameras && mRender && mRender->Target())
        cameras->CurrentCamera()->FocusCameraImediatly(mRender->Target()->Position(), {0.5f, 0.5f}, fieldOfView);
}

void BattleEntity::RunProcess(const char* name, ::Routine routine) {
    // The process is registered once for each name; later calls just exchange its routine before
    // starting it.
    if (!Process().HasProcess(name)) Process().RegisterProcess(Make<FunctionProperty>(name));
    Process().SetProcess(name, std::move(routine));
    Process().OnProcessCall(Routine, name);
}

// The state is added first, while the routine and the drawn root still exist for its listeners;
// the root is destroyed last.
void BattleEntity::Clear() {
    EntityState->AddState(BattleEntityStateType::Shutdown);  // tells those who listen to its states; nobody does yet
    SceneEntity::Clear();
    UnRegisterCollierIds();
    Routine = nullptr;
    if (mGroupMembers) mGroupMembers->ClearContainer();
    EntityState->ClearOnLeave();
    if (mRender) mRender->DestroyTarget();
}
