#include "alliance/cooperation/AllianceScienceDataProvider.h"
#include "app/localization/Lang.h"
#include "engine/text/Parse.h"
#include "foundation/utils/extensions/TypeExtension.h"

void AllianceScienceModel::ParseFrom(const std::string& item) {
    const std::vector<std::string_view> parts = Split(item, ';');
    if (parts.size() < 3) return;
    ItemId = TypeExtension::ToInt(parts[0]);
    Level = TypeExtension::ToInt(parts[1]);
    Para2 = parts[2];
    Config = Alliance_ScienceConfig::GetDataById(ItemId);
}

std::string AllianceScienceModel::GetDescription() const {
    return Config ? Format(Lang::GetString(Config->Description), Para2) : "";
}
