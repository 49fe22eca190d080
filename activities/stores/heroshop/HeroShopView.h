#pragma once
// A card for each hero in the packs. A tap shows more about him, and where to get him.

#include "ui/bars/UIActionBarBaseView.h"

namespace HeroShops {

class HeroShopView : public UIActionBarBaseView {
public:
    static void Open();

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnCLickedHelpItem() override;

    Ref<TableView> mHeroes;
};

}  // namespace HeroShops
