/*
 * Each request runs as a coroutine that polls its exchange once a frame and, when that is done,
 * hands the reply to the callback. Get carries all the downloads: the functions for files,
 * textures, bundles, sounds, text and the address lookup wrap the caller's callback in one that
 * first turns the reply into what was asked for. ErrorOf alone decides whether a reply has failed,
 * so a broken connection and an HTTP status from 400 up are treated alike.
 */
#include "towerdefence/game/net/LoomWebReqManager.h"

#include "engine/assets/Bundle.h"
#include "engine/core/Log.h"
#include "engine/data/JsonValue.h"
#include "engine/draw/Texture.h"
#include "engine/io/Files.h"
#include "engine/sound/AudioClip.h"

namespace TD {
namespace {

// Both parameters are taken by value, so that they live in the coroutine's frame: the function
// that started it returns long before the transfer ends.
Routine RunTransfer(WebRequest request, Callback<WebReply> result) {
    const WebExchange exchange(std::move(request));
    while (!exchange.IsDone()) co_await Wait::Frame();
    result(exchange.Reply());
}

// None when the transfer failed, or brought something else.
template <class T>
Ref<T> AssetOf(const WebReply& reply, Ref<T> (*make)(const std::string& bytes)) {
    // Bytes that can't be decoded end as null just like a failed transfer; only they leave a
    // warning.
    try {
        return ErrorOf(reply).empty() ? make(reply.body) : nullptr;
    } catch (const std::exception& error) {
        Log::Warning("A download can't be read: {0}", error.what());
        return nullptr;
    }
}

}  // namespace

// The connection's own error comes first, and the status counts only without one: 404 gives "HTTP
// 404", 302 gives an empty text.
std::string ErrorOf(const WebReply& reply) {
    return reply.error.empty() && reply.status >= 400 ? Format("HTTP {0}", reply.status) : reply.error;
}

void LoomWebReqManager::Get(const std::string& url, Callback<WebReply> result) {
    RunTransfer({.url = url}, std::move(result)).Start();
}

void LoomWebReqManager::Post(const std::string& url, const std::vector<WebPart>& form, Callback<WebReply> result) {
    WebRequest request{.url = url, .post = true};
    SetParts(request, form);
    RunTransfer(std::move(request), std::move(result)).Start();
}

void LoomWebReqManager::UploadByPut(const std::string& url, std::string content, Callback<bool> result) {
    WebRequest request{.url = url, .post = true, .body = std::move(content), .method = "PUT"};
    const Callback<WebReply> tell = [result](const WebReply& reply) { result(ErrorOf(reply).empty()); };
    RunTransfer(std::move(request), tell).Start();
}

void LoomWebReqManager::DownloadFile(const std::string& url, const std::string& path, Callback<WebReply> result) {
    Get(url, [path, result](WebReply reply) {
        // A failed write goes into the reply's error, so the caller finds it with the same ErrorOf
        // test as a failed transfer. After a failed transfer nothing is written.
        if (ErrorOf(reply).empty() && !Files::Write(path, reply.body)) reply.error = path + " can't be written";
        result(reply);
    });
}

void LoomWebReqManager::GetTexture(const std::string& url, Callback<Ref<Texture>> result) {
    Get(url, [result](const WebReply& reply) {
        result(AssetOf<Texture>(reply, [](const std::string& bytes) { return Texture::FromPicture(bytes); }));
    });
}

void LoomWebReqManager::GetAssetBundle(const std::string& url, Callback<Ref<Bundle>> result) {
    Get(url, [result](const WebReply& reply) {
        result(AssetOf<Bundle>(
            reply, [](const std::string& bytes) { return Make<Bundle>(Make<MemoryStream>(bytes), /*knownAs=*/""); }));
    });
}

void LoomWebReqManager::GetAudioClip(const std::string& url, Callback<Ref<AudioClip>> result) {
    Get(url, [result](const WebReply& reply) {
        const Ref<AudioClip> clip = AssetOf<AudioClip>(reply, [](const std::string& bytes) {
            Ref<AudioClip> made = Make<AudioClip>();
            made->ReadBytes(bytes);
            return made;
        });
        if (clip) result(clip);
    });
}

void WebRequestHelper::Request(const std::string& url, Callback<std::string> call) {
    LoomWebReqManager::Get(url, [call](const WebReply& reply) {
        // A 404 with the body "gone" arrives as "ORVERROR  HTTP 404", a line break and "gone".
        call(ErrorOf(reply).empty() ? reply.body : "ORVERROR  " + ErrorOf(reply) + "\n" + reply.body);
    });
}

void CheckIp::OnStart() { LoomWebReqManager::Get(m_Host + "/json?fields=country,city", {this, &CheckIp::OnAnswer}); }

void CheckIp::OnAnswer(const WebReply& reply) {
    if (!ErrorOf(reply).empty()) {
        Log::Error("error is login:{0}", ErrorOf(reply));
        return OnWWWCall(IpState::NetError, {});
    }
    JsonValue place;
    // A body that isn't JSON ends like a failed transfer, in NetError with an empty place.
    if (!Guard("the place of an address", [&] { place = JsonValue::Parse(reply.body); }))
        return OnWWWCall(IpState::NetError, {});
    OnWWWCall(IpState::None, {place["country"].ToText(), place["city"].ToText()});
}

}  // namespace TD
