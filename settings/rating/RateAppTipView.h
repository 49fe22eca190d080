#pragma once
// Asks the player to rate the game in the store. The same alert also welcomes returning players.

#include "net/data/SFSObject.h"
#include "ui/alerts/UIAlertBody.h"

class ClipPlayer;

// What led to the question; the server gets the number. TIMERWD: the rewards for time online.
// Those without a caller don't lead to it now, and keep their numbers.
enum class EnumScoreType : int32_t {
    MONSTER_MAIL = 0,
    PLAYER_MAIL = 1,
    RUSH_SUCCESS = 2,
    ALLIANCE_SUCCESS = 3,
    EVOLVE_SUCCESS = 4,
    SETTING_BTN = 5,
    TIMERWD_GET = 6,
    PLAYERRWD_GET = 7,
    NEWPLAYER_GET = 8,
    DAILYRWD_GET = 9,
    CHURN_ACT_ENTER = 10,  // the welcome: it asks for no rating, so the server never gets this
};

class RateAppTipView : public UIAlertBody {
public:
    // `onRated` gets the server's reply, after the alert has closed. In a welcome it is called without a reply when he
    // presses the button, and has to close the alert.
    static Ref<RateAppTipView> Open(EnumScoreType reason, Callback<SFSObject> onRated, bool isWelcome = false);

private:
    void OnBind(Binder& node) override;
    void ShowQuestion(EnumScoreType reason, bool isWelcome);
    void OnClickForRating();

    Ref<ClipPlayer> mAnimation;
    Ref<Node> mIcon;
    Ref<StyledText> mQuestion;
    Ref<StyledButton> mConfirmButton;
    Callback<SFSObject> mOnRated;
    EnumScoreType mReason = EnumScoreType::MONSTER_MAIL;
    bool mIsWelcome = false;
};
