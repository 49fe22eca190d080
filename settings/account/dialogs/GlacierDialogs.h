#pragma once
// The publisher's account in small windows over the game: signing in, a new account, another password, the bound games.
// Nothing in the game opens them: it uses the larger ones of settings/account/glacier/.

#include <cstdint>

enum class EnumGlacierViewType : int32_t {
    None = 0,
    SignNi = 1,
    Switch = 2,
    Forget = 3,
    CreateNew = 4,
    CreateNewTips = 5,
    ChangePassword = 6,
    ChangePasswordTips = 7,
    HasBind = 8
};

void ShowGlacierView(EnumGlacierViewType viewType);
