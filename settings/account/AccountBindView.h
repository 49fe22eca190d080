#pragma once
// Who is signed in, his birthday, and the accounts to which he has bound his game.

#include "ui/bars/UIActionBarBaseView.h"

class PlayerAccountBindView;
class PlayerBirthdayInfo;
enum class EnumAccountOperationType : int32_t;

class AccountBindView : public UIActionBarBaseView {
public:
    static Ref<AccountBindView> Open();
    void AddBirthdayGuideHand();

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitGuideObjIdentify() override;
    void OnInitializeComponent() override;
    void ShowAccounts();

    Ref<PlayerBirthdayInfo> mBirthday;
    Ref<PlayerAccountBindView> mPublisherAccount;
    Ref<Node> mAccounts, mButtons, mBindButton, mMigrateButton, mPermissionsButton;
};
