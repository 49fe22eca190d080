#pragma once
// The player's troops at home, standing in formation: 360 of a kind make a group, and up to 28 groups have their places
// on the parade ground.

#include <array>

#include "config/types/ArmyType.h"
#include "scene/home/HomeDecorations.h"

struct ClassifiedArmyDatas;

class TroopGroupEntity : public HomeDecoration {
public:
    TroopGroupEntity() : HomeDecoration("TroopGroup") {}

    void CreateRender(Ptr<Node> entityParent) override;
    void UpdateShowTroopRender();  // after the troops at home have changed
    void Clear() override;

    // Where new troops of a kind march to, as x and z: beside the others, or behind all groups if there are no others.
    // Afterwards all groups are arranged anew. (0, 0) when all places are taken.
    Vector2 GetArmyTypeNextGroupWorldPosi(ArmyType armyType) const;

private:
    struct Kind;
    struct Group {
        ArmyType armyType;
        Ref<Node> object;
        bool isFull;
    };
    static const Kind kinds[4];

    static std::array<int32_t, 4> TroopsToShow(const ClassifiedArmyDatas& army);
    bool EnsureDownloaded();
    void OnDownloaded();
    void ParkGroups();
    void AddGroups(const Kind& kind, int32_t troops);
    void AddGroup(const Kind& kind, int32_t troops);
    Ref<Node> TakeParkedGroup(ArmyType armyType);
    void AddSoldiers(const Kind& kind, int32_t count, Ptr<Node> group);
    Ptr<Template> GetAsset(ArmyType armyType);

    std::vector<Group> shown;   // by place
    std::vector<Group> parked;  // full ones, parked out of sight
    OrderedMap<ArmyType, DisposableAsset<Template>> assets;
    Disposable download;
    bool isDownloading = false;
};
