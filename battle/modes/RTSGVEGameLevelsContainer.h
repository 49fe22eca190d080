#pragma once
// An alliance against a few bases of the campaign's map. Its leader opens them for all; each member then has some attacks,
// until the bases go away.

#include "battle/campaign/RTSGameLevelData.h"
#include "battle/campaign/ZoneContainer.h"

enum class GVEStatus { UnLock = 0, UnOpen = 1, Open = 2, Passed = 3 };  // the first: nothing is shown

class RTSGVEGameLevelsContainer : public ZoneContainer {
public:
    int32_t GVE_Attack_Num = 0;  // attacks that he has left
    int64_t RefreshTime = 0;     // when the bases go away, in milliseconds
    int32_t AllianceLevel = 0, OpenLevel = 0;
    int32_t GapTime = 0;  // hours that they stay

    void Parse(const SFSObject& levels);
    Ptr<RTSGVEData> GetGVEDataByPos(int32_t pos) const;
    Ptr<RTSGVEData> GetGVEDataByLevel(int32_t level) const;
    int32_t GetGVELevelCount() const;  // that can be chosen
    bool IsUnlockShow() const;         // his base is high enough for the lowest
    GVEStatus GetGVEStatus() const;
    bool IsShowBubble(bool ignoreClick = false) const;
    void SendOpen(int32_t level, Callback<> onOpened);
    void ClearOnLeave() override;

private:
    bool mIsOpen = false, mIsKnown = false;
    RefList<RTSGVEData> mDatas;
};
