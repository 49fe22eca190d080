#pragma once
// The accounts that players let this device remember. Each opens without a password, so they are stored with the game's
// secrets.

#include <string>
#include <vector>

namespace GlacierAccount {

struct LocalAccountModel {
    std::string AccountUuid, AccountName;
};

class GALocalAccountManager {
public:
    const std::vector<LocalAccountModel>& LocalAccountList() const { return mAccounts; }
    void InitLocalAccountList();
    void AddLocalAccountData(const std::string& accountUuid, const std::string& accountName);
    void RemoveLocalAccountData(const std::string& accountUuid);

private:
    void Store() const;

    std::vector<LocalAccountModel> mAccounts;
};

}  // namespace GlacierAccount
