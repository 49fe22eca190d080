// Units without a model, for trying out how a battle draws one or many. No battle creates them at present.

#include "battle/units/RTSActiveEntity.h"
#include "battle/units/actions/UnitBehaviours.h"
#include "battle/units/properties/GroupMemberProperty.h"
#include "engine/world/MeshRenderer.h"
#include "foundation/basic/Agent.h"

namespace {

class LoadAction : public ActiveEntityAction {
protected:
    // Puts a capsule under a new render root and returns it. The root is named by the entity's id,
    // so 12 gives "SingleSoldier_12"; it must exist before it can be the capsule's parent.
    Ref<Node> MakeCapsule(const char* name, const Vector3& place) {
        mUnit->CreateRenderRoot(Format(name, mUnit->EntityID()));
        mUnit->Render()->SetParent(Agent::sceneEntities(), /*keepWorldPlace=*/true);
        Ref<Node> capsule = Node::Create(mUnit->Name(), mUnit->Render()->Target());
        capsule->Add<MeshRenderer>()->SetShape(PrimitiveShape::Capsule);
        capsule->SetLocalScale({3, 3, 3});
        capsule->SetPosition(place);
        return capsule;
    }
};

class SingleSoldierLoadAction final : public LoadAction {
    void RunImmediately() override { MakeCapsule("SingleSoldier_{0}", {0, 1.5f, 0}); }
};

class MultipleSoldierLoadAction final : public LoadAction {
    void RunImmediately() override {
        GroupMemberProperty& group = mUnit->GroupMembers();
        group.MultipleRender.SetHostObj(MakeCapsule("MultipleSoldier_{0}", {3, 1.5f, 3}));
        // The members get the ids 0 to 4 with x = 0, -1, -2, -3 and -4, and the same 3, 3, 3 as
        // the capsule's scale.
        for (int32_t guid = 0; guid < 5; ++guid)
            group.AddMember(
                Make<TransformRootProperty>(guid, Vector3(static_cast<float>(-guid), 0, 0), Vector3(3, 3, 3)));
        // Started last, when the group has its host and members, since MultipleUpdateAction
        // updates the group from then on.
        mUnit->EntityState->TryAction(StateActionType::OnMultipleUpdate);
    }
};

class MultipleUpdateAction final : public ActiveEntityAction {
    ::Routine Run(Ref<RTSActiveEntity> held) override {
        while (!Is(BattleEntityStateType::Shutdown)) {
            mUnit->GroupMembers().Update();
            co_await Wait::Frame{};
        }
        // Reached after Shutdown; the extra frame holds the unit a little longer, without another
        // update of the group.
        co_await Wait::Frame{};
    }
};

}  // namespace

Ref<AbsEntityStateAction> UnitBehaviours::SingleSoldierLoad() { return Make<SingleSoldierLoadAction>(); }
Ref<AbsEntityStateAction> UnitBehaviours::MultipleSoldierLoad() { return Make<MultipleSoldierLoadAction>(); }
Ref<AbsEntityStateAction> UnitBehaviours::MultipleUpdate() { return Make<MultipleUpdateAction>(); }
