#pragma once
// The player's birthday, and the days around it, in which his city is decorated and a present waits.

#include "engine/core/Callback.h"

class ItemPresenterInfo;
class SFSObject;

class BirthDayModel : public Counted {
public:
    int64_t StartTime = 0, EndTime = 0;  // in seconds of the world
    bool IsGetReward = true;             // he has taken it
    RefList<ItemPresenterInfo> Rewards;

    void ParseFrom(const SFSObject& info);
    bool IsInBirthDay() const;
    bool IsAutoPopup() const;
    void SendGetReward(Callback<> viewAction);
    void SetBirthday(int32_t month, int32_t day, Callback<> onEnd);

private:
    void ShowPopupView();

    bool mGreeted = false;  // the server tells the birthday several times in one login
};
