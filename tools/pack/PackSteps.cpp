#include "tools/pack/PackSteps.h"

// In this order. A new kind of content needs its line here.
const std::vector<PackStep>& PackSteps() {
    static const std::vector<PackStep> steps{
        PackPlainFiles, PackTexts, PackTables, PackWorldMaps, PackPictures, PackBundles, PackHotImages,
    };
    return steps;
}
