#pragma once
// "The New King": a king is crowned soon. The page tells the way to the throne, and what he gets.

#include "activities/framework/GameActivity.h"

namespace FirstKing {

class ActivityFirstKingDataCom : public ActivityInfo {
public:
    void ParseFrom(const SFSObject& data) override;

    ItemPresenterInfoList Reward;
};

class FirstKingActivity : public GameActivity<ActivityFirstKingDataCom> {
public:
    using GameActivity::GameActivity;

    static void GoToThrone();
    EnumPageAtEnd PageAtEnd() const override { return EnumPageAtEnd::TellsAndClosesAll; }

protected:
    EnumActivityState GetCustomizedState() override;
};

}  // namespace FirstKing
