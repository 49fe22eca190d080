/*
 * Makes sure that files and folders exist, and fetches an address with one libcurl transfer on the
 * caller's thread. BytesFileReader empties Content before the transfer and again after a failed
 * one, so a false answer never comes with half a body.
 */
#include "foundation/basic/files/FileHelper.h"

#include <curl/curl.h>

#include <filesystem>
#include <memory>

#include "engine/core/Log.h"
#include "engine/io/Files.h"

bool FileHelper::CreateEmptyFile(const std::string& path) { return Files::Exists(path) || Files::Write(path, ""); }

bool DirectoryHelper::CreateDirectory(const std::string& path) {
    std::error_code error;
    std::filesystem::create_directories(path, error);
    if (error) Log::Error("DirectoryHelper.CreateDirectory:{0}ex:{1}", path, error.message());
    // The error code decides, since create_directories itself also returns false for a folder that
    // already exists.
    return !error;
}

bool BytesFileReader::Load() {
    Content.clear();
    const std::unique_ptr<CURL, void (*)(CURL*)> request(curl_easy_init(), curl_easy_cleanup);
    // Called for each chunk that arrives. It must return the number of bytes it was given, or curl
    // aborts the transfer.
    const auto keep = [](char* bytes, size_t one, size_t count, void* content) {
        static_cast<std::string*>(content)->append(bytes, one * count);
        return one * count;
    };
    curl_easy_setopt(request.get(), CURLOPT_URL, Path.c_str());
    curl_easy_setopt(request.get(), CURLOPT_PROTOCOLS_STR, "file,http,https");
    // Without this, the page that comes with an HTTP 404 would count as the content.
    curl_easy_setopt(request.get(), CURLOPT_FAILONERROR, 1L);
    // The plus turns the lambda into a plain function pointer, which a variadic C function needs.
    curl_easy_setopt(request.get(), CURLOPT_WRITEFUNCTION, +keep);
    curl_easy_setopt(request.get(), CURLOPT_WRITEDATA, &Content);
    const CURLcode result = curl_easy_perform(request.get());
    if (result == CURLE_OK) return true;
    Log::Error("{0} can't be read: {1}", Path, curl_easy_strerror(result));
    Content.clear();
    return false;
}
