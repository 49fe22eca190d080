#pragma once
// Rules that a player accepts before he first uses a function. No function asks for that at present; one would so:
//
//   Systems().Policy()->GetIosRuleController().ShowIosRuleFirstConfirm(EnumIosRuleFirstConfirm::Chat, openChat);

#include "app/KelBaseSystem.h"
#include "ui/core/UIObject.h"

class StyledButton;

enum class EnumIosRuleFirstConfirm : int32_t { HeadProtrait = 0, Nickname = 1, Alliance = 2, Chat = 3 };

class IosRuleController : public Counted {
public:
    // Calls back at once if the player has accepted that rule before, else as soon as he does.
    void ShowIosRuleFirstConfirm(EnumIosRuleFirstConfirm type, Callback<> comfirmCallBack);
    bool IsHandle(EnumIosRuleFirstConfirm type);  // accepted; true for what has no rule

private:
    void LoadOnce();
    void Accept(EnumIosRuleFirstConfirm type);

    bool mAccepted[4] = {};
    bool mIsLoaded = false;
};

class PolicySystem : public KelBaseSystem {
public:
    explicit PolicySystem(KelSystemManager& manager) : KelBaseSystem(manager) {}
    IosRuleController& GetIosRuleController() { return *mIosRuleController; }

private:
    Ref<IosRuleController> mIosRuleController = Make<IosRuleController>();
};

// The rule's text, and a box to tick before it can be confirmed.
class IOSRuleConfirmDialog : public UIItem {
public:
    Callback<> OnAccepted;

protected:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

private:
    void OnTick();
    void OnConfirm();
    void ShowTick();

    Ref<Node> mTick;
    Ref<StyledButton> mConfirmButton;
    bool mIsTicked = false;
};
