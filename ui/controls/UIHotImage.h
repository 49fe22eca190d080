#pragma once
// An image whose picture is named by an id: it lies in the client's collections, or is downloaded when it is needed.

#include "engine/core/Disposable.h"
#include "engine/ui/Image.h"

class UIHotImage : public Image {
public:
    enum class EnumAspectRatioType { None = 0, FitInSize = 1, AdaptationWidth = 2, AdaptationHeight = 3 };

    const std::string& HotImageId() const { return mHotImageId; }
    void SetHotImageId(const std::string& id);  // the old picture stays until the new one is there
    Callback<> OnLoadOKCallback;                // once, when a picture is shown
    void LoadImage();                           // nothing while that picture is on its way
    void ReloadImage();
    void ResetHotImage();  // ends the load; the picture stays

    // ---- its size, from the next picture on ----
    void SetNativeSize() { mSetNativeSizeAfterDownloading = true; }
    void SetCustomSizeAfterDownloading(Vector2 size, bool setNativeSize = true);  // scaled, so that it covers this size
    // This one also fits the present picture.
    void SetAspectRatioAfterDownloading(Vector2 size, EnumAspectRatioType type = EnumAspectRatioType::FitInSize);
    void UpdateSpriteSize();

    void Clear();

    void SetAllDirty() override;
    void OnWake() override;
    void OnStart() override;
    void OnDestroy() override;
    void OnPopulateMesh(MeshBuilder& mesh) override;
    void OnGrown() override;
    void ListFields(Fields& f) override;

private:
    void OnContentDownloaded(Ptr<Sprite> downloadSprite);
    void ShowHotImage(Ptr<Sprite> picture);
    void TellLoaded();

    std::string mHotImageId;
    std::string mDownloadingId;
    Disposable mDownload, mDownloadingIndicator;
    uint32_t mLoads = 0;             // counts each beginning and end of a load
    bool mIsOverrideSprite = false;  // it shows the picture of its id
    bool mIsAwake = false;
    bool mSetNativeSizeAfterDownloading = false, mSetCustomSizeAfterDownloading = false;
    EnumAspectRatioType mAspectRatioType = EnumAspectRatioType::None;
    Vector2 mCustomSizeAfterDownloading;
    Ref<Sprite> mCurrentSprite, mCurrentOverrideSprite;  // those whose collections it holds
};
