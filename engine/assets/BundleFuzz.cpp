// fuzz: engine/assets/*.cpp engine/core/*.cpp engine/io/*.cpp engine/math/*.cpp engine/object/*.cpp engine/text/*.cpp engine/time/*.cpp
// Any bytes as a bundle: whatever is in it is made.

#include "engine/assets/Bundle.h"
#include "engine/assets/Template.h"

namespace {

struct Record {
    int32_t number = 0;
    std::string text;
    void ListFields(Fields& f) { f("number", number)("text", text); }
};

// Has lists, a record, references to nodes, assets and components, and plain values, so that a
// template in the input can reach many branches of FieldUnpacker.
struct EveryField : Component {
    std::vector<Record> records;
    std::vector<Ref<EveryField>> others;
    Ref<BytesAsset> asset;
    Ref<Node> node;
    Color color;
    float share = 0;
    void ListFields(Fields& f) override {
        f("records", records)("others", others)("asset", asset)("node", node)("color", color)("share", share);
    }
};

}  // namespace

extern "C" int LLVMFuzzerInitialize(int*, char***) {
    // Runs before the first input. Without these tables no template could have components:
    // TreeUnpacker throws at a name that ComponentTypes doesn't list.
    ComponentTypes::Add({COMPONENT(EveryField)});
    AssetTypes::Add({ASSET(BytesAsset, "txt"), ASSET(Template, "template")});
    return 0;
}

// BytesError is the expected answer to damaged input. Another exception leaves the function and so
// counts as a finding.
extern "C" int LLVMFuzzerTestOneInput(const char* data, size_t size) {
    try {
        Ref<Bundle> bundle = Make<Bundle>(Make<MemoryStream>(std::string(data, size)), "fuzz");
        for (const std::string& name : bundle->AssetNames()) bundle->Load<Asset>(name);
    } catch (const BytesError&) {
    }
    return 0;
}
