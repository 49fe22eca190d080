#pragma once
// The pages of the login window, one for each stage; none for a stage that has none.

#include "settings/account/glacier/InternalManager.h"

namespace GlacierAccount {

Ref<UIItem> MakeLoginPage(EnumGALoginStage stage);
Ref<UIItem> MakeRegisterPage(EnumGARegisterStage stage);

}  // namespace GlacierAccount
