#include "assets/downloads.h"

#include <curl/curl.h>
#include <fcntl.h>
#include <fmt/format.h>
#include <openssl/evp.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <mutex>
#include <thread>
#include <utility>

namespace Orvane {
namespace {

constexpr int atOnce = 6;
constexpr long connectSeconds = 10, stallSeconds = 20;

struct Transfer {
    size_t place = 0, url = 0;
    const Downloads::File* file = nullptr;
    CURL* curl = nullptr;
    EVP_MD_CTX* digest = nullptr;
    int out = -1;
    uint64_t received = 0;
    std::atomic<uint64_t>* total = nullptr;
    bool cannotWrite = false;

    std::filesystem::path Part() const { return file->target.string() + ".part"; }

    size_t Take(const char* bytes, size_t count) {
        if (file->size && received + count > file->size) return 0;  // more than was promised
        for (size_t done = 0; done < count;) {
            ssize_t written = ::write(out, bytes + done, count - done);
            if (written < 0) {
                cannotWrite = true;
                return 0;
            }
            done += static_cast<size_t>(written);
        }
        EVP_DigestUpdate(digest, bytes, count);
        received += count;
        *total += count;
        return count;
    }

    bool IsWhatWasPromised() {
        if (file->sha256.empty()) return true;
        unsigned char hash[EVP_MAX_MD_SIZE];
        unsigned length = 0;
        EVP_DigestFinal_ex(digest, hash, &length);
        std::string text;
        for (unsigned i = 0; i < length; ++i) text += fmt::format("{:02x}", hash[i]);
        return text == file->sha256 && received == file->size;
    }
};

}  // namespace

struct Downloads::Work {
    std::vector<File> files;
    std::atomic<uint64_t> received = 0;
    std::atomic<bool> stopping = false;
    std::mutex lock;
    Progress news;
    CURLM* multi = nullptr;
    std::vector<std::unique_ptr<Transfer>> running;
    size_t next = 0;
    std::thread thread;

    void Run() {
        multi = curl_multi_init();
        curl_multi_setopt(multi, CURLMOPT_PIPELINING, CURLPIPE_MULTIPLEX);
        std::string error;
        bool noSpace = false;
        // After a failure, what is on its way still arrives: the next attempt has less to do.
        while (!stopping) {
            while (running.size() < atOnce && next < files.size() && error.empty()) {
                auto transfer = std::make_unique<Transfer>();
                transfer->place = next;
                transfer->file = &files[next++];
                if (Begin(*transfer, error, noSpace)) running.push_back(std::move(transfer));
            }
            if (running.empty()) break;
            int active = 0, left = 0;
            curl_multi_perform(multi, &active);
            while (CURLMsg* message = curl_multi_info_read(multi, &left))
                if (message->msg == CURLMSG_DONE) End(message->easy_handle, message->data.result, error, noSpace);
            if (active) curl_multi_poll(multi, nullptr, 0, 100, nullptr);
        }
        for (auto& transfer : running) Drop(*transfer);
        running.clear();
        curl_multi_cleanup(multi);
        std::lock_guard guard(lock);
        news.ended = true;
        news.error = error;
        news.noSpace = noSpace;
    }

    bool Begin(Transfer& transfer, std::string& error, bool& noSpace) {
        std::error_code failed;
        std::filesystem::create_directories(transfer.file->target.parent_path(), failed);
        transfer.out = ::open(transfer.Part().c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600);
        if (transfer.out < 0 || transfer.file->urls.empty()) {
            error = transfer.file->urls.empty() ? "there is no server to download from" : "can't write " + transfer.file->target.string();
            noSpace = !transfer.file->urls.empty();
            return false;
        }
        transfer.total = &received;
        transfer.digest = EVP_MD_CTX_new();
        EVP_DigestInit_ex(transfer.digest, EVP_sha256(), nullptr);
        transfer.curl = curl_easy_init();
        curl_easy_setopt(transfer.curl, CURLOPT_URL, transfer.file->urls[transfer.url].c_str());
        curl_easy_setopt(transfer.curl, CURLOPT_PROTOCOLS_STR, "http,https");
        curl_easy_setopt(transfer.curl, CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
        curl_easy_setopt(transfer.curl, CURLOPT_FOLLOWLOCATION, 1L);
        curl_easy_setopt(transfer.curl, CURLOPT_FAILONERROR, 1L);
        curl_easy_setopt(transfer.curl, CURLOPT_NOSIGNAL, 1L);
        curl_easy_setopt(transfer.curl, CURLOPT_CONNECTTIMEOUT, connectSeconds);
        curl_easy_setopt(transfer.curl, CURLOPT_LOW_SPEED_LIMIT, 1L);
        curl_easy_setopt(transfer.curl, CURLOPT_LOW_SPEED_TIME, stallSeconds);
        curl_easy_setopt(transfer.curl, CURLOPT_BUFFERSIZE, 256L << 10);
        curl_easy_setopt(transfer.curl, CURLOPT_WRITEDATA, &transfer);
        curl_easy_setopt(transfer.curl, CURLOPT_WRITEFUNCTION, +[](char* bytes, size_t one, size_t count, void* to) {
            return static_cast<Transfer*>(to)->Take(bytes, one * count);
        });
        curl_multi_add_handle(multi, transfer.curl);
        return true;
    }

    /// Lets go of what a transfer holds; the half file goes too.
    void Drop(Transfer& transfer) {
        curl_multi_remove_handle(multi, transfer.curl);
        curl_easy_cleanup(transfer.curl);
        EVP_MD_CTX_free(transfer.digest);
        if (transfer.out >= 0) ::close(transfer.out);
        std::error_code ignored;
        std::filesystem::remove(transfer.Part(), ignored);
    }

    void End(CURL* curl, CURLcode result, std::string& error, bool& noSpace) {
        auto found = std::find_if(running.begin(), running.end(), [curl](const auto& transfer) { return transfer->curl == curl; });
        std::unique_ptr<Transfer> transfer = std::move(*found);
        running.erase(found);
        bool good = result == CURLE_OK && transfer->IsWhatWasPromised();
        if (good) {
            bool kept = ::close(std::exchange(transfer->out, -1)) == 0;
            std::error_code failed;
            std::filesystem::rename(transfer->Part(), transfer->file->target, failed);
            Drop(*transfer);
            if (!kept || failed) {
                error = "can't write " + transfer->file->target.string();
                noSpace = true;
                return;
            }
            std::lock_guard guard(lock);
            news.finished.push_back(transfer->place);
            return;
        }
        const std::string& address = transfer->file->urls[transfer->url];
        bool cannotWrite = transfer->cannotWrite;
        received -= std::exchange(transfer->received, 0);
        Drop(*transfer);
        if (cannotWrite) {
            error = "can't write " + transfer->file->target.string();
            noSpace = true;
        } else if (transfer->url + 1 >= transfer->file->urls.size()) {
            error = fmt::format("{} ({})", address, result == CURLE_OK ? "not the promised file" : curl_easy_strerror(result));
        } else {
            {
                std::lock_guard guard(lock);
                news.retries.push_back(address);
            }
            ++transfer->url;
            if (Begin(*transfer, error, noSpace)) running.push_back(std::move(transfer));
        }
    }
};

Downloads::Downloads(std::vector<File> files) : work(std::make_unique<Work>()) {
    static const bool ready = curl_global_init(CURL_GLOBAL_DEFAULT) == CURLE_OK;
    (void)ready;
    work->files = std::move(files);
    work->thread = std::thread([this] { work->Run(); });
}

Downloads::~Downloads() {
    work->stopping = true;
    work->thread.join();
}

Downloads::Progress Downloads::Ask() {
    std::lock_guard guard(work->lock);
    Progress now = std::exchange(work->news, {});
    work->news.ended = now.ended;
    work->news.error = now.error;
    work->news.noSpace = now.noSpace;
    now.received = work->received;
    return now;
}

}  // namespace Orvane
