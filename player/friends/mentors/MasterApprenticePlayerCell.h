#pragma once
// A master, an apprentice, or somebody who may become one.

#include "player/friends/mentors/MasterApprenticeCtrl.h"
#include "ui/core/UIObject.h"

class SlidingRow;
class SocialPlayerItem;

class MasterApprenticePlayerCell : public UIItem {
public:
    using Role = MasterApprenticeCtrl::Role;
    enum class Offers { Nothing, Request, Answer, Removal };  // Removal: behind the card, which slides

    Callback<> OnDone;  // the other player was asked, or answered
    void ShowView(const Ref<MasterApprenticePlayerModel>& player, Role role, Offers offers);

private:
    void OnBind(Binder& node) override;
    void OnClickRequest();
    void OnClickYes();
    void OnClickNo();
    void OnClickRemove();

    Ref<MasterApprenticePlayerModel> mModel;
    Role mRole{};
    Ref<SlidingRow> mSliding;
    Ref<SocialPlayerItem> mPlayer;
    Ref<StyledButton> mRequestButton;
    Ref<Node> mAnswers;
};
