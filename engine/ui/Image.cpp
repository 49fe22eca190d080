/*
 * Turns sprites and textures into the quads and fans that Graphic draws. Setters store a value and
 * mark what it touches as dirty; in the next rebuild Graphic calls OnPopulateMesh, which picks one
 * way to lay out the picture from the type, the border and the node's rectangle, and then asks
 * MainTexture for what to draw it with. In an Image, mesh, texture, outline and preferred size all
 * go by ShownSprite, so that texture coordinates and texture belong to the same picture. A
 * RawImage has no sprite and lays one quad over its rectangle.
 */
#include "engine/ui/Image.h"

#include <array>

#include "engine/ui/Canvas.h"

namespace {
constexpr Color emptyColor{0.24f, 0.29f, 0.37f, 1};
}

// ---- settings ----

void Image::SetSprite(Ptr<Sprite> newSprite) {
    if (sprite == newSprite) return;
    sprite = newSprite;
    // Another sprite can bring another preferred size, texture and mesh, so layout, material and
    // vertices are all marked.
    SetAllDirty();
}

void Image::SetOverrideSprite(Ptr<Sprite> newSprite) {
    if (overrideSprite == newSprite) return;
    overrideSprite = newSprite;
    SetAllDirty();
}

void Image::SetType(ImageType newType) {
    if (std::exchange(type, newType) != newType) SetVerticesDirty();
}

void Image::SetFillAmount(float amount) {
    // Clamped before the comparison: setting 1.5 on a full image changes nothing and costs no
    // rebuild.
    amount = std::clamp(amount, 0.0f, 1.0f);
    if (std::exchange(fillAmount, amount) != amount) SetVerticesDirty();
}

void Image::SetFill(ImageFill newFill) {
    if (std::exchange(fill, newFill) != newFill) SetVerticesDirty();
}

void Image::SetKeepsAspect(bool keep) {
    if (std::exchange(keepsAspect, keep) != keep) SetVerticesDirty();
}

float Image::PixelsPerUnit() const {
    Ptr<Sprite> shown = ShownSprite();
    // Without a sprite it is 1, so that callers can divide by it.
    return shown ? shown->PixelsPerUnit() / Canvas::UnitsInWorldUnit : 1;
}

void Image::SetNativeSize() {
    Ptr<Sprite> shown = ShownSprite();
    if (!shown) return;
    GetNode()->SetAnchors(GetNode()->AnchorMin(), GetNode()->AnchorMin());
    // A sprite 200 pixels wide at 2 pixels per unit becomes 100 units wide.
    GetNode()->SetSize(shown->Size() / PixelsPerUnit());
}

float Image::PreferredSize(int axis) const {
    Ptr<Sprite> shown = ShownSprite();
    if (!shown) return 0;
    const Vector4& border = shown->Border();
    bool stretches = type == ImageType::Sliced || type == ImageType::Tiled;  // to any size beyond its border
    // Axis 0 is across, 1 is up. A border holds left, bottom, right and top in x, y, z and w: with
    // 10 on the left and 12 on the right, a sliced image asks for 22 pixels across, however wide
    // its sprite is. A filled one asks for the whole sprite at any fill amount.
    float pixels = !stretches ? shown->Size()[axis] : axis ? border.y + border.w : border.x + border.z;
    return pixels / PixelsPerUnit();
}

Ptr<Texture> Image::MainTexture() const {
    Ptr<Sprite> shown = ShownSprite();
    return shown ? shown->GetTexture() : Graphic::MainTexture();
}

void Image::ListFields(Fields& f) {
    Graphic::ListFields(f);
    f("sprite", sprite)("type", type)("fill", fill)("fillAmount", fillAmount)("keepsAspect", keepsAspect);
    f("grown", isGrown);
}

// ---- mesh ----

Rect Image::DrawingRect(bool keepAspect) const {
    Rect rect = AdjustedRect();
    Ptr<Sprite> shown = ShownSprite();
    if (!shown) return rect;
    Vector2 size = shown->Size();
    // Shrinks the side that is too long. A square sprite in 200 by 100 gets 100 by 100. An empty
    // rectangle stays as it is, as its ratio would divide by zero.
    if (keepAspect && rect.width > 0 && rect.height > 0) {
        Vector2 pivot = GetNode()->Pivot(), oldSize = rect.Size();
        if (size.x / size.y > rect.width / rect.height)
            rect.height = rect.width * size.y / size.x;
        else
            rect.width = rect.height * size.x / size.y;
        // The room left over is shared out by the pivot: of 100 spare units, a pivot of 0.5 puts
        // 50 before the picture, a pivot of 0 none.
        rect.x += (oldSize.x - rect.width) * pivot.x;
        rect.y += (oldSize.y - rect.height) * pivot.y;
    }
    return rect;
}

std::vector<Vector2> Image::Outline() const {
    Ptr<Sprite> shown = ShownSprite();
    if (!shown) return Graphic::Outline();
    Rect rect = DrawingRect(keepsAspect);
    std::vector<Vector2> outline = shown->Hull();
    // The hull comes in fractions of the picture, from its lower left corner.
    for (Vector2& point : outline) point = rect.Min() + point * rect.Size();
    return outline;
}

namespace {

// Compares the scales of both axes, so even growth is no squashing. A 100 by 100 frame in 200 by
// 100 has scales 2 and 1 and counts; in 105 by 100 it stays below the tenth that is noticed.
bool WouldBeSquashed(const Sprite& frame, Vector2 place) {
    constexpr float noticed = 1.1f;
    const float across = place.x / frame.Size().x, up = place.y / frame.Size().y;
    return std::max(across, up) > std::min(across, up) * noticed;
}

}  // namespace

void Image::OnPopulateMesh(MeshBuilder& mesh) {
    Ptr<Sprite> shown = ShownSprite();
    const bool hasBorder = shown && shown->Border() != Vector4();
    // Comes first, so a filled image ignores its sprite's border.
    if (type == ImageType::Filled) return AddFilled(mesh);
    // Code puts frames into plain images, too.
    const bool isStretched = type == ImageType::Simple && !keepsAspect;
    // The border test also guards the dereference of the sprite. A sliced image without a border
    // or a sprite goes on to the single quad below.
    if (hasBorder && (type == ImageType::Sliced || (isStretched && WouldBeSquashed(*shown, AdjustedRect().Size()))))
        return AddSliced(mesh);
    if (type == ImageType::Tiled && shown) return AddTiled(mesh);
    // Only the default colour is replaced; one that was set is kept.
    const bool isEmpty = isGrown && !shown && GetColor() == Color();
    mesh.AddQuad(DrawingRect(keepsAspect && type == ImageType::Simple), shown ? shown->OuterUv() : Vector4{0, 0, 1, 1},
                 isEmpty ? emptyColor : GetColor());
}

namespace {

// The lines between the pieces of a sliced axis: where they are drawn and where they lie in the texture.
struct Slices {
    // Four lines bound three pieces; the same index in both arrays is the same line.
    std::array<float, 4> place, uv;
};

// Along one axis, the borders at both ends keep their size, unless there is too little room for them.
struct SlicedAxis {
    float from, size;             // where it is drawn, in units
    float lowBorder, highBorder;  // in the picture's pixels
    float uvFrom, uvTo;           // where the picture lies in its texture
    float pixels, pixelsPerUnit;  // of the picture

    float Squeeze() const {
        const float both = (lowBorder + highBorder) / pixelsPerUnit;
        // Borders of 30 and 30 units in a size of 40 give 2/3, so each is drawn 20 wide and the
        // middle vanishes. The second test avoids a division by zero where there are no borders
        // and the size is negative.
        return both > size && both > 0 ? size / both : 1;
    }
    Slices Cut(float squeeze) const {
        const float unitsPerPixel = squeeze / pixelsPerUnit, uvPixel = (uvTo - uvFrom) / pixels;
        // Only places are squeezed, not texture coordinates: a squeezed border still shows its
        // whole picture, just smaller. From 0 with size 100, borders 10 and 20 and one pixel per
        // unit, the places are 0, 10, 80 and 100.
        return {{from, from + lowBorder * unitsPerPixel, from + size - highBorder * unitsPerPixel, from + size},
                {uvFrom, uvFrom + lowBorder * uvPixel, uvTo - highBorder * uvPixel, uvTo}};
    }
};

}  // namespace

// Needs a shown sprite, which OnPopulateMesh has checked.
void Image::AddSliced(MeshBuilder& mesh) const {
    const Sprite& shown = *ShownSprite();
    Rect rect = DrawingRect(/*keepAspect=*/false);
    const Vector4 &border = shown.Border(), uv = shown.OuterUv();
    Vector2 size = shown.Part().Size();
    const SlicedAxis across{rect.x, rect.width, border.x, border.z, uv.x, uv.z, size.x, PixelsPerUnit()};
    const SlicedAxis up{rect.y, rect.height, border.y, border.w, uv.y, uv.w, size.y, PixelsPerUnit()};
    const float squeeze = std::min(across.Squeeze(), up.Squeeze());  // the same for both, or corners lose their shape
    const Slices x = across.Cut(squeeze), y = up.Cut(squeeze);
    for (int row = 0; row < 3; ++row)
        for (int column = 0; column < 3; ++column) {
            Rect piece{x.place[column], y.place[row], x.place[column + 1] - x.place[column],
                       y.place[row + 1] - y.place[row]};
            // Borders of zero, or a middle squeezed away, leave pieces without an area.
            if (piece.width > 0 && piece.height > 0)
                mesh.AddQuad(piece, {x.uv[column], y.uv[row], x.uv[column + 1], y.uv[row + 1]}, GetColor());
        }
}

void Image::AddTiled(MeshBuilder& mesh) const {
    constexpr float maxTiles = 4096;
    const Sprite& shown = *ShownSprite();
    Rect rect = AdjustedRect();
    Vector4 uv = shown.OuterUv();
    Vector2 tile = shown.Part().Size() / PixelsPerUnit();
    // Bounds the size of the mesh: tiles of 10 by 10 in 1000 by 1000 would be 10000 quads, so a
    // single one covers the rectangle instead.
    if (rect.width / tile.x * (rect.height / tile.y) > maxTiles) tile = rect.Size();  // stretched once
    for (float y = 0; y < rect.height; y += tile.y)
        for (float x = 0; x < rect.width; x += tile.x) {
            // Tiles start at the lower left; the last in a row or column are cut, and their
            // texture coordinates by the same share. A width of 250 with tiles of 100 gives 100,
            // 100 and 50, the last with half the picture.
            float width = std::min(tile.x, rect.width - x), height = std::min(tile.y, rect.height - y);
            mesh.AddQuad({rect.x + x, rect.y + y, width, height},
                         {uv.x, uv.y, uv.x + (uv.z - uv.x) * width / tile.x, uv.y + (uv.w - uv.y) * height / tile.y},
                         GetColor());
        }
}

namespace {

// A part of a turn, clockwise from the top: a fan around the middle, by eighths of the turn. Each ends at a corner or
// in the middle of a side.
void AddFan(MeshBuilder& mesh, const Rect& rect, const Vector4& uv, Color32 color, float partOfTurn) {
    // The first point stands again at the end, so the last eighth needs no wrapping around.
    constexpr Vector2 around[] = {{0.5f, 1}, {1, 1},    {1, 0.5f}, {1, 0},   {0.5f, 0},
                                  {0, 0},    {0, 0.5f}, {0, 1},    {0.5f, 1}};
    auto add = [&](Vector2 at) {
        mesh.AddVertex(rect.Min() + at * rect.Size(), color,
                       {uv.x + (uv.z - uv.x) * at.x, uv.y + (uv.w - uv.y) * at.y});
    };
    // The middle must become vertex 0, which each triangle names, so the mesh has to be empty
    // before.
    add({0.5f, 0.5f});
    add(around[0]);
    const float eighths = partOfTurn * 8;
    for (int i = 0; i < eighths; ++i) {
        const float part = std::min(eighths - static_cast<float>(i), 1.0f);
        // Within an eighth the angle moves along the side by its tangent, from the middle of the side.
        const float along = i % 2 ? 1 - std::tan((1 - part) * Pi / 4) : std::tan(part * Pi / 4);
        add(around[i] + (around[i + 1] - around[i]) * along);
        mesh.AddTriangle(0, mesh.VertexCount() - 2, mesh.VertexCount() - 1);
    }
}

}  // namespace

void Image::AddFilled(MeshBuilder& mesh) const {
    Ptr<Sprite> shown = ShownSprite();
    Rect rect = DrawingRect(keepsAspect);
    Vector4 uv = shown ? shown->OuterUv() : Vector4{0, 0, 1, 1};
    if (fillAmount <= 0) return;
    // A full radial image needs no fan: it skips both cuts below and becomes one quad.
    if (fill == ImageFill::Radial && fillAmount < 1) return AddFan(mesh, rect, uv, GetColor(), fillAmount);
    if (fill == ImageFill::Horizontal) {
        rect.width *= fillAmount;
        // Cut together with the width, so the picture is cropped and not squeezed: at 0.25, a
        // width of 200 becomes 50 and shows the left quarter.
        uv.z = uv.x + (uv.z - uv.x) * fillAmount;
    }
    if (fill == ImageFill::Vertical) {
        rect.height *= fillAmount;
        uv.w = uv.y + (uv.w - uv.y) * fillAmount;
    }
    mesh.AddQuad(rect, uv, GetColor());
}

// ---- raw image ----

void RawImage::SetTexture(Ptr<Texture> newTexture) {
    if (texture == newTexture) return;
    texture = newTexture;
    SetAllDirty();
}

void RawImage::SetTextureRect(const Rect& newRect) {
    if (textureRect == newRect) return;
    textureRect = newRect;
    // The texture stays the same, only the coordinates in the mesh change.
    SetVerticesDirty();
}

void RawImage::SetNativeSize() {
    if (!texture) return;
    GetNode()->SetAnchors(GetNode()->AnchorMin(), GetNode()->AnchorMin());
    // Half the width of a 256 by 128 texture gives 128 by 128.
    GetNode()->SetSize(texture->Size() * textureRect.Size());
}

Ptr<Texture> RawImage::MainTexture() const {
    // Compared with nullptr on purpose: a destroyed texture is still passed on, so that Graphic
    // can notice it and draw nothing, where the fallback would show a plain area.
    return texture != nullptr ? Ptr<Texture>(texture) : Graphic::MainTexture();
}

void RawImage::OnPopulateMesh(MeshBuilder& mesh) {
    mesh.AddQuad(AdjustedRect(), {textureRect.x, textureRect.y, textureRect.XMax(), textureRect.YMax()}, GetColor());
}

void RawImage::ListFields(Fields& f) {
    Graphic::ListFields(f);
    f("texture", texture)("textureRect", textureRect);
}
