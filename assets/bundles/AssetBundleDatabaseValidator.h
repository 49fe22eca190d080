#pragma once
// Checks of a bundle database. So far there is one: it finds bundles whose dependencies must be downloaded first.

#include <memory>

#include "assets/bundles/AssetBundleDatabase.h"

class IAssetBundleDatabaseValidator {
public:
    virtual ~IAssetBundleDatabaseValidator() = default;
    virtual bool Validate(const AssetBundleDatabase& database) = 0;
    virtual std::string GetDetails() const = 0;
};

class AbsAssetBundleDatabaseValidator : public IAssetBundleDatabaseValidator {
public:
    std::string GetDetails() const override;

protected:
    void AddDetailsLine(const std::string& line) { mDetails += line + "\n"; }

private:
    std::string mDetails;
};

class AssetBundleDatabaseRef2RemoteGroupValidator final : public AbsAssetBundleDatabaseValidator {
public:
    enum class EnumCheckType { AnyToRemote = 0, LocalToRemote = 1 };
    EnumCheckType CheckType = EnumCheckType::AnyToRemote;  // nobody changes it

    bool Validate(const AssetBundleDatabase& database) override;

private:
    bool ReportRemoteDependencies(const AssetBundleDatabase& database, const std::string& name);
};

class AssetBundleDatabaseValidatorRunner {
public:
    AssetBundleDatabaseValidatorRunner() { Register<AssetBundleDatabaseRef2RemoteGroupValidator>(); }

    template <class T>
    T& Register() {
        mValidators.push_back(std::make_unique<T>());
        return static_cast<T&>(*mValidators.back());
    }
    // Stops at the first that fails, and logs what it found.
    bool Run(const AssetBundleDatabase& database);

private:
    std::vector<std::unique_ptr<IAssetBundleDatabaseValidator>> mValidators;
};
