#pragma once
// Wins a level again without a fight, with a ticket of sufficient level or one of the free attempts.

#include "battle/campaign/views/ClimbTowerBubbles.h"
#include "ui/alerts/UIAlertBody.h"

class RTSSweepDialog : public UIAlertBody {
public:
    using Target = ClimbTowerAttackBubble::Target;

    static void Open(const Target& target);
    // The smallest of his tickets that is enough; if he has none, the one for any level.
    static int32_t GetSweepItemId(int32_t level);

private:
    void OnBind(Binder& node) override;
    void ShowView(const Target& target);
    void ShowJointAttack();
    void ShowClimbTower();
    void OnSweep();
    const char* WhyNoSweep() const;  // the text's key; empty: he can
    void SendSweepCmd(bool isFree);

    Target mTarget;
    int32_t mTicketId = 0;
    Ref<class ItemCardWithNumber> mTicket;
    Ref<StyledText> mDescription, mFreeHint, mSweepsLeft;
    Ref<StyledButton> mSweepButton;
    Ref<Node> mHelpButton;
};
