#pragma once
// The pop-up of a field: how much is left, and who gathers there.

#include "worldmap/popups/TileDetailView.h"

class BigMapResourceView : public TileDetailView {
public:
    static void Open(const Ref<ResourceTileModel>& model);

private:
    void OnBind(Binder& node) override;
    void ShowField(const Ref<ResourceTileModel>& field);
    void Refresh();
    void ShowDetail(const Ref<ResourceTileDetailModel>& detail);
    void OnDetailFailed() override;
    void ResetButtons();
    void AddInfoButton();
    void AddProfileButton();

    Ref<ResourceTileModel> mField;
    Ref<ResourceTileDetailModel> mDetail;  // none until the first reply
    Ref<Node> mRewardFrame, mRewardPlace;
    Ref<AdvancedImage> mResourceIcon;
    Ref<StyledText> mLeftText, mHolderText;
};

// What a kind of resource is good for, and where it comes from.
class BigMapResourceInfoItem : public UIAlertBody {
public:
    static void Open(EnumWorldResourceType type);

private:
    void OnBind(Binder& node) override;
    void Explain(EnumWorldResourceType type);
    void AddParagraph(const std::string& title, const char* textKey);

    Ref<StyledText> mTitleText;
    RefList<Node> mParagraphs;
    size_t mShownParagraphs = 0;
};
