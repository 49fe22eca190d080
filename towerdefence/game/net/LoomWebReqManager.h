#pragma once
// Web transfers that call back when they have ended. Any number run at once; no failure is thrown. Only DownloadFile
// has a caller yet.

#include "engine/net/Web.h"
#include "engine/object/Component.h"

class AudioClip;
class Bundle;
class Texture;

namespace TD {

std::string ErrorOf(const WebReply& reply);  // of the connection or the server; empty: no error

namespace LoomWebReqManager {

void Get(const std::string& url, Callback<WebReply> result);
void Post(const std::string& url, const std::vector<WebPart>& form, Callback<WebReply> result);
void UploadByPut(const std::string& url, std::string content, Callback<bool> result);
// The file is written whole, or not at all.
void DownloadFile(const std::string& url, const std::string& path, Callback<WebReply> result);
void GetTexture(const std::string& url, Callback<Ref<Texture>> result);  // none on a failure
void GetAssetBundle(const std::string& url, Callback<Ref<Bundle>> result);
void GetAudioClip(const std::string& url, Callback<Ref<AudioClip>> result);  // not called after a failure

}  // namespace LoomWebReqManager

namespace WebRequestHelper {
// Calls back with the body. In front of that of an error there is a line with "ORVERROR  " and what went wrong.
void Request(const std::string& url, Callback<std::string> call);
}  // namespace WebRequestHelper

enum class IpState { None = -1, NetError = 0, OK = 1, Limited = 2, AllLimit = 3 };

// Asks at its start for the country of this device's address. An answer comes with the state None, as the listener
// decides what follows from it: the states from OK on are for its use. Nobody creates one yet.
class CheckIp : public Component {
public:
    struct json_country {
        std::string country, city;
    };
    std::string m_Host;  // of the service, with its scheme
    Callback<IpState, json_country> OnWWWCall;

    void OnStart() override;
    void ListFields(Fields& f) override { f("host", m_Host); }

private:
    void OnAnswer(const WebReply& reply);
};

}  // namespace TD
