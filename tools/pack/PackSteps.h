#pragma once

#include "tools/pack/Packer.h"

void PackPlainFiles(PackRun& run);  // content/data/ and the key of containers, as they stand
void PackTexts(PackRun& run);       // content/texts/
void PackTables(PackRun& run);      // content/tables/, whose texts are packed by then
void PackWorldMaps(PackRun& run);   // content/worldmaps/, whose tiles come into a bundle
void PackPictures(PackRun& run);    // SVG files and families of icons, which become pictures
void PackModels(PackRun& run);      // models in words, which become meshes
void PackBundles(PackRun& run);     // content/ui/ and content/scene/
void PackHotImages(PackRun& run);   // content/hotimages/
