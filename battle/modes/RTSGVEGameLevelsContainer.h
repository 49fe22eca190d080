#pragma once
// Bases on the campaign's map that an alliance attacks together. Its leader opens them for all members; then each
// member has a number of attacks until the bases disappear. GVE: guild versus environment.

#include "battle/campaign/RTSGameLevelData.h"
#include "battle/campaign/ZoneContainer.h"

// UnLock: his main building's level is too low, he has no alliance, or no data has come yet.
enum class GVEStatus { UnLock = 0, UnOpen = 1, Open = 2, Passed = 3 };

class RTSGVEGameLevelsContainer : public ZoneContainer {
public:
    int32_t GVE_Attack_Num = 0;  // attacks that he has left
    int64_t RefreshTime = 0;     // when the bases go away, in milliseconds
    int32_t AllianceLevel = 0;   // limits the difficulties that can be opened
    int32_t OpenLevel = 0;       // the difficulty that is open
    int32_t GapTime = 0;         // how long they stay, in hours

    void Parse(const SFSObject& levels);
    Ptr<RTSGVEData> GetGVEDataByPos(int32_t pos) const;
    Ptr<RTSGVEData> GetGVEDataByLevel(int32_t level) const;
    int32_t GetGVELevelCount() const;  // the number of difficulties to choose from
    bool IsUnlockShow() const;         // his main building has the level for the easiest one
    GVEStatus GetGVEStatus() const;
    bool IsShowBubble(bool ignoreClick = false) const;  // `ignoreClick`: also after he has tapped it today
    void SendOpen(int32_t level, Callback<> onOpened);
    void ClearOnLeave() override;

private:
    bool mIsOpen = false, mIsKnown = false;
    RefList<RTSGVEData> mBases;
};
