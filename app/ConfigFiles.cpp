#include "app/ConfigFiles.h"

#include "assets/resources/ResourceLoader.h"
#include "assets/resources/SpecialDirectories.h"
#include "config/ConfigDb.h"

void OpenConfigTables() {
    ConfigDb::Reset([](const std::string& table) {
        return ResourceLoader::OpenInternalResourceStream(LocalSpecialDirectorySpec::ConfigFolder +
                                                          ("ConfigDb/" + table + ".cfg"));
    });
}
