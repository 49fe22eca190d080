#include "tools/pack/PackSteps.h"

// In this order, as later steps use the texts and files of earlier ones. A new kind of content needs its line here.
const std::vector<PackStep>& PackSteps() {
    static const std::vector<PackStep> steps{
        PackPlainFiles, PackTexts, PackTables, PackWorldMaps, PackPictures, PackModels, PackBundles, PackHotImages,
    };
    return steps;
}
