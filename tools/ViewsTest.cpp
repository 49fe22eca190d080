// The short forms of templates, and pictures that are drawn from their sources.

#include <gmock/gmock.h>

#include "tools/PackedContent.h"
#include "ui/core/GalleryTest.h"
#include "ui/lists/TableView.h"
#include "ui/lists/TableViewAdapter.h"
#include "ui/style/StyledText.h"

namespace {

// An item whose template is named when it is made, so that one class can open the pages and also
// serve as the rows of their lists.
class NamedTemplate : public UIItem {
public:
    explicit NamedTemplate(const std::string& bundle = "stylesexample/prefab/partsexamplerow") {
        SetAsset(bundle + ".assetbundle");
    }
    // The rows show their template as it is, whatever number they get.
    void Binding(int, int) {}
    static Ref<NamedTemplate> Open(const std::string& bundle) {
        Ref<NamedTemplate> item = Make<NamedTemplate>(bundle);
        item->SetParent(Agent::windows());
        item->Initialize();
        return item;
    }
};

TEST_F(GalleryTest, SharedParts) {
    for (const char* name : {"partsexamplepage", "partsexamplealert"}) {
        Ref<NamedTemplate> item = NamedTemplate::Open(std::string("stylesexample/prefab/") + name);
        // A template without a list is drawn as it stands. The parentheses matter: (9) makes nine
        // zeros and so nine rows, {9} a single one.
        if (Ptr<TableView> list = item->Root()->GetBelow<TableView>())
            list->SetAdapter(Make<TableViewAdapter<NamedTemplate, int, NamedTemplate>>(item, std::vector<int>(9)));
        Show(name);
        item->Destroy();
    }
}

}  // namespace
