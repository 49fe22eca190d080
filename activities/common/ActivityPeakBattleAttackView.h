#pragma once
// Shows a fight: two cities clash, and one wins. Used by the peak battle and the world arena:
//
//   ActivityPeakBattleAttackView::Open({attack, "Rank: 3"}, {defend, "Rank: 1"}, Course::WithResult,
//                                      {mActivity, &PeakBattleActivity::OnSeen});

#include "net/data/SFSObject.h"
#include "ui/alerts/UIAlertBody.h"

class HQSkin3DView;
class Image;

// A side of a fight.
struct PeakBattleAttackModel {
    void ParseFrom(const SFSObject& data);

    bool Win = false;
    int32_t Sid = 0;  // of the player's server
    std::string Name;
    int32_t Rank = 0;  // 0: none
    int32_t Level = 0, SkinId = 0;
};

class ActivityPeakBattleAttackView : public UIAlertBody {
public:
    struct Side {
        const PeakBattleAttackModel& City;
        std::string Standing;  // the player's rank or score
    };
    enum class Course { WithResult, ClashOnly };  // ClashOnly: the caller shows the result itself

    // `onEnd` is called in the frame after it has closed, however that happened.
    static void Open(const Side& attacker, const Side& defender, Course course, Callback<> onEnd);

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnDestroy() override;
    enum Place { Left, Right };  // of the attacker, and of the defender
    void ShowCity(Place place, const Side& side);
    void PlayFight(Course course, bool hasWon);
    void ShowResult(bool hasWon);

    std::vector<Ref<HQSkin3DView>> mCityViews;
    std::vector<Ref<StyledText>> mRanks, mNames;
    Ref<CountdownLabel> mTimeLeft;
    Ref<Image> mFightIcon;
    Ref<Node> mRedGlow, mBlueGlow, mClash, mVictory, mDefeat;
    Callback<> mOnEnd;
};
