/*
 * Gives ConfigDb a function that opens a table by its name: "abc" becomes ConfigDb/abc.cfg below
 * the config folder.
 */
#include "app/ConfigFiles.h"

#include "assets/resources/ResourceLoader.h"
#include "assets/resources/SpecialDirectories.h"
#include "config/ConfigDb.h"

Ref<Stream> OpenConfigTable(const std::string& table) {
    return ResourceLoader::OpenInternalResourceStream(LocalSpecialDirectorySpec::ConfigFolder +
                                                      ("ConfigDb/" + table + ".cfg"));
}

void OpenConfigTables() { ConfigDb::Reset(OpenConfigTable); }
