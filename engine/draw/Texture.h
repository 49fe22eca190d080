#pragma once
// Pictures: read from PNG or JPEG, made from pixels, or drawn by a camera. Those of bundles are decoded by workers
// while there is a window, else only when somebody asks for their pixels.

#include <memory>
#include <optional>

#include "engine/assets/Asset.h"

template <class T>
class Ahead;
struct TextureUpload;

class Texture : public Asset {
public:
    static constexpr int LargestSide = 8192;

    // Sides from 1 to the largest; anything else throws, as does a picture that can't be read.
    static Ref<Texture> Create(int width, int height, Color32 color = {0, 0, 0, 0});
    static Ref<Texture> FromPicture(std::string_view pngOrJpeg, uint32_t largestSide = LargestSide);
    Texture();
    ~Texture() override;

    int Width() const { return width; }
    int Height() const { return height; }
    Vector2 Size() const { return {static_cast<float>(width), static_cast<float>(height)}; }
    // Pixels count from the bottom left.
    Color32 Pixel(int x, int y);
    void SetPixel(int x, int y, Color32 color);
    // Four bytes each (red, green, blue, alpha), the bottom row first; missing ones stay.
    void SetPixels(std::string_view rgba);
    std::string Pixels();
    void SetPart(const Rect& place, const std::vector<Color32>& part);  // its top row first
    void Extend(int newWidth, int newHeight);                           // upwards and to the right
    Ref<Texture> Scaled(int newWidth, int newHeight);                   // by its nearest pixels

    std::string ToPng();
    std::string ToJpeg(int quality = 75);

    bool Smooth = true;  // enlarged pixels blend into one another

    void ListFields(Fields& f) override { f("smooth", Smooth); }
    void ReadBytes(std::string_view bytes) override;
    void ReadPacked(std::string_view bytes) override;

protected:
    friend class Renderer;

    void Resize(int newWidth, int newHeight);
    void NoteChange(const Rect& part);
    void DecodeLater();
    void Decode();
    bool IsSolid();
    void OnSent();  // to the device, which has the pixels now: they are dropped if they can be decoded again
    virtual void Fetch() { Decode(); }  // brings the pixels up to date

    int width = 0, height = 0;
    std::shared_ptr<const std::string> file;             // a bundle's; none once pixels have changed
    std::shared_ptr<Ahead<std::vector<Color32>>> coded;  // instead of pixels
    std::vector<Color32> pixels;                         // the top row first
    std::optional<bool> isSolid;                         // none: nobody has asked yet
    Rect changed;                                        // since the last upload, from the top left
    std::unique_ptr<TextureUpload> upload;
};

// What a camera draws into. It may be shown before anything was drawn.
class RenderTexture final : public Texture {
public:
    static Ref<RenderTexture> Create(int width, int height);  // 0 becomes 1
    void Release();                                           // its memory goes now; drawn again, it comes back
    void OnDestroyed() override { Release(); }

protected:
    friend class Renderer;

    void Fetch() override;
    uint64_t drawingCountAtFetch = 0;  // the renderer's: if it is the same, so are the pixels
};
