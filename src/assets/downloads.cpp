/*
 * Downloads a list of files on a few threads, each with a curl connection of its own. Run takes
 * the next place in the list, Get tries that file's servers in turn, and Fetch passes the bytes to
 * an Arriving, which writes and hashes them in a ".part" file and renames it at the end. The
 * threads share `news` and the counters under the lock, while the byte total, the server and the
 * stop sign are atomic. Ask hands the news out, and destroying the object stops and joins the
 * threads.
 */
#include "assets/downloads.h"

#include <curl/curl.h>
#include <fcntl.h>
#include <fmt/format.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <mutex>
#include <thread>
#include <utility>

#include "assets/checksum.h"

namespace Orvane {
namespace {

constexpr size_t atOnce = 6;
constexpr long connectSeconds = 10, stallSeconds = 20;

/// A file while it arrives. It gets its name once it is whole and right; otherwise nothing stays of it.
class Arriving {
public:
    // Keeps references to the file and the total, so both must outlive it. Each attempt truncates
    // the part file and begins at zero.
    Arriving(const Downloads::File& file, std::atomic<uint64_t>& total)
        : file(file), total(total), part(file.target.string() + ".part"), hash(Checksum::KindOf(file.hash)) {
        std::error_code failed;
        std::filesystem::create_directories(file.target.parent_path(), failed);
        out = ::open(part.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600);
        cannotWrite = out < 0;
    }
    Arriving(const Arriving&) = delete;
    Arriving& operator=(const Arriving&) = delete;
    ~Arriving() {
        if (kept) return;
        // The total counts bytes as they come, so those of a failed attempt are taken off again.
        total -= received;
        if (out >= 0) ::close(out);
        std::error_code ignored;
        std::filesystem::remove(part, ignored);
    }

    /// False ends the download.
    bool Take(std::string_view bytes) {
        // Checked before writing: with 1000 bytes promised and 900 here, a piece of 200 is refused
        // whole. Without a size the limit is 33554432 bytes.
        if (received + bytes.size() > file.size.value_or(Downloads::mostBytes)) return false;
        for (std::string_view left = bytes; !left.empty();) {
            // A write may take fewer bytes than it was given; the loop goes on with the rest.
            ssize_t written = ::write(out, left.data(), left.size());
            if (written < 0) {
                cannotWrite = true;
                return false;
            }
            left.remove_prefix(static_cast<size_t>(written));
        }
        hash.Add(bytes);
        received += bytes.size();
        total += bytes.size();
        return true;
    }

    // Without a promised size the count is compared with itself. Matches finishes the hash, so
    // this can be asked only once, after the last byte.
    bool IsWhatWasPromised() { return received == file.size.value_or(received) && hash.Matches(file.hash); }

    bool Keep() {
        std::error_code failed;
        // Closing can still report a failed write, so it comes before the rename. The exchange
        // leaves -1, which keeps the destructor from closing the descriptor a second time.
        if (::close(std::exchange(out, -1)) == 0) std::filesystem::rename(part, file.target, failed);
        else failed = std::make_error_code(std::errc::no_space_on_device);
        kept = !failed;
        cannotWrite = !kept;
        return kept;
    }

    bool CannotWrite() const { return cannotWrite; }

private:
    const Downloads::File& file;
    std::atomic<uint64_t>& total;
    std::filesystem::path part;
    int out = -1;
    uint64_t received = 0;
    Checksum hash;
    bool cannotWrite = false, kept = false;
};

/// Keeps its connection from one file to the next.
class Connection {
public:
    Connection() {
        curl_easy_setopt(curl, CURLOPT_PROTOCOLS_STR, "http,https");
        curl_easy_setopt(curl, CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
        curl_easy_setopt(curl, CURLOPT_FOLLOWLOCATION, 1L);
        // Makes an HTTP status of 400 or more a failure; otherwise the server's error page would
        // arrive as the file.
        curl_easy_setopt(curl, CURLOPT_FAILONERROR, 1L);
        curl_easy_setopt(curl, CURLOPT_NOSIGNAL, 1L);
        // Who stops doesn't wait for the look-up of a name: its thread ends by itself.
        curl_easy_setopt(curl, CURLOPT_QUICK_EXIT, 1L);
        curl_easy_setopt(curl, CURLOPT_CONNECTTIMEOUT, connectSeconds);
        // Together with the next line: a transfer that stays below one byte a second for 20
        // seconds is given up.
        curl_easy_setopt(curl, CURLOPT_LOW_SPEED_LIMIT, 1L);
        curl_easy_setopt(curl, CURLOPT_LOW_SPEED_TIME, stallSeconds);
        curl_easy_setopt(curl, CURLOPT_BUFFERSIZE, 256L << 10);
        curl_easy_setopt(
            curl, CURLOPT_WRITEFUNCTION, +[](char* bytes, size_t one, size_t count, void* to) -> size_t {
                // Answering fewer bytes than were offered makes curl end the transfer with a write
                // error.
                return static_cast<Arriving*>(to)->Take({bytes, one * count}) ? one * count : 0;
            });
    }
    Connection(const Connection&) = delete;
    Connection& operator=(const Connection&) = delete;
    ~Connection() {
        curl_easy_cleanup(curl);
        curl_multi_cleanup(multi);
    }

    /// From another thread: Fetch looks whether it should stop.
    void Wake() { curl_multi_wakeup(multi); }

    CURLcode Fetch(const std::string& url, Arriving& file, const std::atomic<bool>& stopping) {
        curl_easy_setopt(curl, CURLOPT_URL, url.c_str());
        curl_easy_setopt(curl, CURLOPT_WRITEDATA, &file);
        curl_multi_add_handle(multi, curl);
        // Starts at 1, so that a loop which ends before the first transfer is done counts as
        // unfinished. A poll lasts at most a second, or until Wake.
        int active = 1, left = 0;
        while (curl_multi_perform(multi, &active) == CURLM_OK && active && !stopping) curl_multi_poll(multi, nullptr, 0, 1000, nullptr);
        // The result must be read before the handle is removed, since the message doesn't outlive
        // that. When the loop ended early there is none, and the answer is "aborted".
        const CURLMsg* end = active ? nullptr : curl_multi_info_read(multi, &left);
        CURLcode result = end ? end->data.result : CURLE_ABORTED_BY_CALLBACK;
        curl_multi_remove_handle(multi, curl);
        return result;
    }

private:
    CURLM* multi = curl_multi_init();
    CURL* curl = curl_easy_init();
};

}  // namespace

struct Downloads::Work {
    const std::vector<File> files;
    std::atomic<size_t> server;
    std::atomic<uint64_t> received = 0;
    std::atomic<bool> stopping = false;
    std::mutex lock;
    Progress news;    ///< with the lock
    size_t next = 0;  ///< with the lock
    // Three files get three threads, a hundred get six.
    size_t running;   ///< threads; with the lock
    std::vector<Connection> connections;
    std::vector<std::thread> threads;

    Work(std::vector<File> files, size_t server)
        : files(std::move(files)), server(server), running(std::min(atOnce, this->files.size())), connections(running) {
        // With an empty list no thread would ever report the end.
        news.ended = running == 0;
        // The threads hold references into `connections`, which must not change its size from here
        // on.
        for (Connection& connection : connections) threads.emplace_back([this, &connection] { Run(connection); });
    }
    ~Work() {
        stopping = true;
        // A thread may be waiting in its poll; waking it lets the join below return sooner.
        for (Connection& connection : connections) connection.Wake();
        for (std::thread& thread : threads) thread.join();
    }

    void Run(Connection& connection) {
        std::unique_lock guard(lock);
        // After a failure, what is on its way still arrives: the next attempt has less to do.
        while (!stopping && news.error.empty() && next < files.size()) {
            size_t place = next++;
            // Get takes the same lock to note a retry, so calling it with the lock held would
            // block for ever.
            guard.unlock();
            bool noSpace = false;
            std::string error = Get(connection, files[place], noSpace);
            guard.lock();
            if (error.empty()) {
                news.finished.push_back(place);
            } else {
                news.error = std::move(error);
                news.noSpace = noSpace;
            }
        }
        // The last thread to leave says so, when all results are already in the news.
        news.ended = --running == 0;
    }

    /// Answers why it failed, on all servers.
    std::string Get(Connection& connection, const File& file, bool& noSpace) {
        std::string error = "there is no server to download from";
        for (size_t attempt = 0, first = server; attempt < file.urls.size() && !stopping; ++attempt) {
            // With three addresses and server 2 the order is 2, 0, 1.
            size_t place = (first + attempt) % file.urls.size();
            const std::string& url = file.urls[place];
            Arriving arriving(file, received);
            CURLcode result = arriving.CannotWrite() ? CURLE_WRITE_ERROR : connection.Fetch(url, arriving, stopping);
            bool right = result == CURLE_OK && arriving.IsWhatWasPromised();
            if (right && arriving.Keep()) return "";
            // Another server can't help when the disk refuses the bytes, so the rest aren't tried.
            if (arriving.CannotWrite()) {
                noSpace = true;
                return "can't write " + file.target.string();
            }
            error = fmt::format("{} ({})", url, result == CURLE_OK ? "not the promised file" : curl_easy_strerror(result));
            // The others leave this server, too, unless they have already.
            server.compare_exchange_strong(place, (place + 1) % file.urls.size());
            // The last failure is told by the returned error, not as a retry.
            if (attempt + 1 == file.urls.size()) break;
            std::lock_guard guard(lock);
            news.retries.push_back(url);
        }
        return error;
    }
};

Downloads::Downloads(std::vector<File> files, size_t server) {
    // The static runs once for the whole process, and before Work makes the first curl handles.
    static const bool ready = curl_global_init(CURL_GLOBAL_DEFAULT) == CURLE_OK;
    (void)ready;
    work = std::make_unique<Work>(std::move(files), server);
}

Downloads::~Downloads() = default;

Downloads::Progress Downloads::Ask() {
    std::lock_guard guard(work->lock);
    Progress now = work->news;
    // Each finished place and each retry is handed out once; the error and the end stay for later
    // questions.
    work->news.finished.clear();
    work->news.retries.clear();
    now.received = work->received;
    now.server = work->server;
    return now;
}

}  // namespace Orvane
