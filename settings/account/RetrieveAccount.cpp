#include "settings/account/RetrieveAccount.h"

#include "settings/SettingSystem.h"
#include "settings/account/AccountBindHandler.h"
#include "ui/ViewParts.h"

void RetrieveAccount::Open() { UIManager::CreateActionBarView<RetrieveAccount>(); }

void RetrieveAccount::OnCreateProvider() {
    // "Find my account"
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString("CN_ZhaoHuiZhangHao_1"));
}

void RetrieveAccount::OnBind(Binder& node) {
    node("m_changeBtn", [] {
        // The phone itself signs in to the store; this says what its answer is for.
        Systems().Setting()->AccountBindHandler.LoginPlatform(EnumBindPlatform::AppStore,
                                                              EnumAccountOperationType::RetrieveAccount);
    });
}
