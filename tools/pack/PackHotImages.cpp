// content/hotimages/: pictures that are downloaded when they are needed, each under its digest, and the catalogue of
// them that ships with the client.

#include "assets/resources/SpecialDirectories.h"
#include "config/general/HotTextureConfig.h"
#include "engine/io/Md5.h"
#include "net/MainCdnUrlRoot.h"
#include "tools/pack/PackSteps.h"

void PackHotImages(PackRun& run) {
    HotTextureConfig catalogue;
    for (const std::string& file : run.FilesIn("hotimages")) {
        std::string bytes = run.Read(file), digest = Md5Text(bytes);
        size_t name = file.rfind('/') + 1;
        catalogue.AddHashMapping(file.substr(name, file.rfind('.') - name), digest, static_cast<int32_t>(bytes.size()));
        run.AddDownload(PublishedPath("bundles/universal/HotTextures_remote/") + digest, std::move(bytes));
    }
    run.AddFile(std::string(LocalSpecialDirectorySpec::ConfigFolder) + "HotTextureDb/HotTextureConfig.cfg",
                catalogue.ToFile());
}
