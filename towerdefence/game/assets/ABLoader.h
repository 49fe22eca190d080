#pragma once
// The bundles of the tower defence. Tables and code call them "towers/gun.jpg"; in content/ that is td/towers/gun,
// under scene/ or ui/. A downloaded file of that name takes precedence. Bundles stay open until Destroy.

#include "engine/assets/Template.h"
#include "engine/core/Disposable.h"

namespace TD {

using ABRequest = Disposable;  // of a load that is under way; dropping it cancels that

namespace ABLoader {

void Initialize(Callback<> initOK);
void Destroy();

// At once; none, after a warning, when there is no such bundle. Without a name: the one that is called like its bundle.
template <class T>  // a Template, Sprite, Texture or AudioMixer
Ref<T> LoadAsset(const std::string& abName, const std::string& assetName = "");
inline Ref<Template> LoadTemplate(const std::string& abName) { return LoadAsset<Template>(abName); }
// Calls back in the next frame, or never when there is no such thing.
template <class T>
ABRequest LoadAssetAsync(const std::string& abName, const std::string& assetName, Callback<Ptr<T>> loaded);
inline ABRequest LoadTemplateAsync(const std::string& abName, Callback<Ptr<Template>> loaded) {
    return LoadAssetAsync<Template>(abName, "", std::move(loaded));
}

// One level stands at a time, until the next is loaded or it is closed.
ABRequest LoadLevel(const std::string& abName, Callback<> loaded);
Ptr<Node> Level();
void UnloadLevel();

std::string DownloadPath(const std::string& abName);
bool HasMap(const std::string& abName);  // it ships with the client, or was downloaded
// Also checks that it can be shown. A downloaded one that can't, as it is damaged or of a newer client, is deleted.
bool HasUsableMap(const std::string& abName);
bool HasEndedTheGame(const std::string& abName);  // a downloaded one, the last time; HasMap deletes it
bool DropMap(const std::string& abName);          // deletes a downloaded one; false if it ships with the client
// Downloads that are open bear a mark. If the game ends before it is taken off, they are deleted at the next start: one
// of them may have ended it.
void MarkDownloads(bool areOpen);

}  // namespace ABLoader

// Something in the scene that is made from a template. It comes a frame after it was asked for, unless its owner is
// gone by then, and ends with its owner.
class SceneObject {
public:
    SceneObject() = default;
    SceneObject(const SceneObject&) = delete;
    ~SceneObject() { Release(); }

    void Load(const std::string& abName, Callback<> arrived = nullptr);  // under the game's own node
    void Adopt(Ref<Node> made);
    void Release();

    explicit operator bool() const { return static_cast<bool>(mNode); }
    Node* operator->() const { return mNode.operator->(); }
    Ptr<Node> Get() const { return mNode; }

private:
    Ref<Node> mNode;
    ABRequest mRequest;
};

}  // namespace TD
