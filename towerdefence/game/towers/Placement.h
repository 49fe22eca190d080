#pragma once
// The seats of a map: towers shoot from fight seats, wait on idle ones, and are sold on the back seat.

#include "engine/anim/Animator.h"
#include "towerdefence/game/ui/Tool.h"

namespace TD {

enum class PlacementType { FightArea = 0, IdleArea = 1, BackArea = 2 };
ENUM_NAMES(PlacementType, FightArea, IdleArea, BackArea)

class PlacementArea : public Component {
public:
    int32_t ID = 0;
    PlacementType m_PlacementType = PlacementType::FightArea;
    // A fight seat shows the first while it is free and is tinted on the second; an idle seat is tinted on the first
    // and shows the second while it is locked.
    Ref<Node> m_WaitTowerEff, m_LockTowerEff;

    int32_t m_TowerId = NoId;
    bool m_Active = false;

    bool IsFree() const { return m_Active && m_TowerId == NoId; }
    bool IsFight() const { return m_PlacementType == PlacementType::FightArea; }
    Vector3 Position() const { return GetNode()->Position(); }
    void ListFields(Fields& f) override {
        f("id", ID)("type", m_PlacementType)("wait", m_WaitTowerEff)("lock", m_LockTowerEff);
    }
};

// Above all seats of a map.
class PlacementAreaList : public Component {
public:
    RefList<PlacementArea> Areas;  // if empty: those below it
    Color m_Active_Color, m_Inactive_Color;

    const RefList<PlacementArea>& Collect();  // fills the list, without missing ones
    void ListFields(Fields& f) override { f("areas", Areas)("active", m_Active_Color)("inactive", m_Inactive_Color); }
};

// The lid of the back seat.
class BackAreaEff : public Component {
public:
    float m_OpenDelayEff = 1, m_CloseDelayEff = 0.3f;
    Ref<Node> m_Eff;

    void PlayBackAnimation(const std::string& ani);  // "open" or "close"
    void OnStart() override { ShowEffect(); }
    void ListFields(Fields& f) override {
        f("openDelay", m_OpenDelayEff)("closeDelay", m_CloseDelayEff)("effect", m_Eff);
    }

private:
    Routine ShowEffectAfter(float seconds);
    void ShowEffect();

    std::string mAnimation = "close";
};

class PlacementManager {
public:
    void OnLoadMap(Ptr<Node> map);  // all seats are empty afterwards
    void UpdateAreaState(Ptr<PlacementArea> area);
    void PlayBackAnimation(const std::string& ani);

    Ptr<PlacementAreaList> GetPlacementAreaList() const { return mAreas; }
    const RefList<PlacementArea>& GetAllAreas() const;
    RefList<PlacementArea> GetPlacementAreas(PlacementType type) const;
    Ptr<PlacementArea> GetPlacementArea(int32_t id) const;
    Ptr<PlacementArea> GetBackArea() const { return mBackArea; }

private:
    void UpdateFightSeat(PlacementArea& seat);
    void UpdateIdleSeat(PlacementArea& seat);
    void Tint(Ptr<Node> marker, bool isActive);

    Ref<PlacementAreaList> mAreas;
    Ref<PlacementArea> mBackArea;
    int32_t mFirstIdleId = 0;  // idle seats have the ids from here on
};

// Which fight seats the stages have opened.
namespace AreaUnlockDataManager {
void InitAreaUnlock(int32_t lastStage);  // the highest that he has reached
int32_t CheckNewActiveArea();            // the last one that the next stage opens, or NoId
int32_t StageThatOpens(int32_t seat);
}  // namespace AreaUnlockDataManager

}  // namespace TD
