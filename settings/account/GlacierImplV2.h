#pragma once
// The publisher's accounts, as the game uses them.

#include "settings/account/glacier/AccountManager.h"

class GlacierImplV2 : public Counted {
public:
    virtual void ShowAccountView(EnumGAOpenOperation operation);  // virtual for tests
    void InformationLog(bool forceLog);  // reports who plays with this account; without `forceLog` once a day
};
