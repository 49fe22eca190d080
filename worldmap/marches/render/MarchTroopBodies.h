#pragma once
// What a march looks like: soldiers, its plane, a truck or a helicopter. A body exists only while its troop is near the
// view.

#include "worldmap/marches/MarchQueueEntry.h"
#include "worldmap/marches/render/MarchSoldiers.h"

class MarchTroopBaseRender : public Counted {
public:
    MarchTroopBaseRender(MarchStage stage, Ref<MarchQueueEntry> march, Ptr<Node> root)
        : mStage(std::move(stage)), mMarch(std::move(march)), mRoot(root) {}
    ~MarchTroopBaseRender() override;

    virtual void Move();  // on the leg that the march is on
    virtual void Attack(const Vector3& target) {}
    void LeaveMap();  // for marches outside the map, where the map's camera doesn't decide who is visible

protected:
    BaseMarchSoldier& AddSoldier(EnumWorldMapEntityType type, Ptr<Node> parent, const Vector3& place, float scale);
    void PlaySoundIfMine(const char* sound) const;

    const MarchStage mStage;
    const Ref<MarchQueueEntry> mMarch;
    const Ref<Node> mRoot;
    RefList<BaseMarchSoldier> mSoldiers;

private:
    const Ref<WorldMapEntityRenderController> mEntities =
        &mStage.World.EntityRenderController();  // the scene may outlive the map
};

namespace MarchTroopRenderFactory {
void CalcMarchTroopRenderCategory(MarchQueueEntry& march);
Ref<MarchTroopBaseRender> CreateMarchTroopRender(const MarchStage& stage, const Ref<MarchQueueEntry>& march,
                                                 Ptr<Node> root);
void PlayMarchAudio(const MarchQueueEntry& march);
}  // namespace MarchTroopRenderFactory
