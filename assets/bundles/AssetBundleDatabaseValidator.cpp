/*
 * Looks for bundles that depend on a bundle of a remote group and explains each case in text. The
 * runner calls Validate first and asks for GetDetails only when that fails. The details are
 * appended to and never emptied, so a validator used twice reports both runs.
 */
#include "assets/bundles/AssetBundleDatabaseValidator.h"

#include "engine/core/LiveObjects.h"
#include "engine/core/Log.h"

std::string AbsAssetBundleDatabaseValidator::GetDetails() const {
    // typeid of *this gives the derived class, so each validator reports under its own type name.
    return "[" + TypeName(typeid(*this)) + "]:" + mDetails;
}

bool AssetBundleDatabaseRef2RemoteGroupValidator::Validate(const AssetBundleDatabase& database) {
    int32_t errors = 0;
    auto isChecked = [this](const AssetBundleGroupConfig& group) {
        return CheckType == EnumCheckType::AnyToRemote || group.Location == EnumAssetBundleLocation::Local;
    };
    for (Ptr<const AssetBundleGroupConfig> group : database.QueryGroupConfigs(isChecked))
        for (const std::string& name : group->AssetBundleNames())
            if (ReportRemoteDependencies(database, name)) ++errors;
    if (errors) AddDetailsLine(Format("Total {0}", errors));
    return errors == 0;
}

// Returns whether the bundle has remote dependencies.
bool AssetBundleDatabaseRef2RemoteGroupValidator::ReportRemoteDependencies(const AssetBundleDatabase& database,
                                                                           const std::string& name) {
    const std::vector<std::string>* dependencies = database.GetAllDependencies(name);
    if (!dependencies) return false;
    bool hasAny = false;
    for (const std::string& dependency : *dependencies) {
        Ptr<const AssetBundleGroupConfig> group = database.GetGroupConfigByAssetBundleName(dependency);
        // A dependency that no group names is passed over here, not counted as an error.
        if (!group || group->Location != EnumAssetBundleLocation::Remote) continue;
        AddDetailsLine(name + " depends on " + dependency + " which defines in remote group:" + group->Name);
        hasAny = true;
    }
    return hasAny;
}

bool AssetBundleDatabaseValidatorRunner::Run(const AssetBundleDatabase& database) {
    for (const auto& validator : mValidators)
        if (!validator->Validate(database)) {
            Log::Error("{0}", validator->GetDetails());
            return false;
        }
    return true;
}
