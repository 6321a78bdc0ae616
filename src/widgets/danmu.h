#pragma once

#include <deque>
#include <map>

#include "toolkit/text_field.h"
#include "ui/smart_res_window.h"
#include "widgets/comment_feed.h"

namespace Orvane {

class MessageDispatcher;

/// Where thoughts of players pass over the scene, and how their places are counted.
enum class DanmuType { Movie, Dialog, Battle };

/// Thoughts that players have left at points of the story pass over it from right to left, on rails; below, the player writes
/// his own.
class DanmuWindow final : public EnforceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::DanmuWindow; }
    /// What only passes leaves the back key to the story; while the player writes, it ends that.
    bool IsNotice() const override { return !Writes(); }

    /// From this point on. `timeLength` is how long a dialog's line is said, if it is.
    void ShowDanmu(DanmuType type, const CommentFeed::Lines& lines, int time, int timeLength);
    void OpenSendWindow(int storyId, int time);
    void SetPlaying(bool value) { isPlaying = value; }

protected:
    void OnInit() override;
    void OnShown() override;
    void OnHide() override;
    void Update() override;

private:
    struct Launch {
        int at;
        std::string text;
        bool own;
    };
    struct DanmuText {
        int startTime;
        float speed;  ///< units a millisecond, to the left
        Ref<TextField> text;
    };
    bool Writes() const;
    /// Over the whole pass, at times of chance.
    void Spread(int slot);
    void Start(int late, const Launch& launch);
    Ref<TextField> TakeText();
    void HideDanmu();
    void OnEdit();
    void OnFocusIn();
    void OnSend();
    void OnSwitch();
    void OnCloseSendWindow();

    DanmuType curDT = DanmuType::Movie;
    int curTime = 0, allTime = 0;  ///< milliseconds
    int alive = 1;                 ///< that a text takes to pass
    bool battleLoops = false, dialogLoops = false;
    std::vector<Launch> launches;  ///< in their order
    size_t curIndex = 0;
    std::vector<std::deque<DanmuText>> rails;
    std::vector<Ref<TextField>> pool;
    int sendStoryId = 0, sendTime = 0;
    bool isPlaying = true;
};

/// Fetches and sends what passes over stories and battles. Whoever tells a story says where it is.
class DanmuManager {
public:
    static void Register(MessageDispatcher& dispatcher);

    /// `time` is the point: a movie's milliseconds, a dialog's line, 0 in battles.
    void Show(DanmuType type, int storyId, int time, int allTime = 0);
    void OpenSendWindow(int storyId, int time);
    void Close();
    /// While a movie stands still, so do the thoughts over it.
    void SetPlaying(bool playing);
    /// False when the last one is too fresh.
    bool Send(int storyId, int time, const std::string& text);

    static bool Enabled();
    static void SetEnabled(bool enable);

private:
    struct Story {
        CommentFeed::Lines lines;
        double fetchedAt = -1e9;  ///< never, if that has failed
    };
    DanmuWindow* Opened() const;

    std::map<int, Story> stories;
    int asked = 0;  ///< only the latest wish is shown
    double lastSendTime = -1e9;
};

}  // namespace Orvane
