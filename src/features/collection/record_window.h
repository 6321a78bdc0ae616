#pragma once

#include "collection/archive_window.h"
#include "platform/figure.h"

namespace Orvane {

struct HeroAchivesTableData;
class Graph;

/// What a hero can do, and how he comes to the player.
class HeroAchivesRecordPage final : public Component {
public:
    void OnConstruct() override;
    void Init(const HeroMainTableData& hero, const HeroAchivesTableData* page, bool owned);

private:
    void ShowAwakening(const HeroMainTableData& hero);
    void OnFigure();

    const HeroAchivesTableData* page = nullptr;
    bool isHad = false;
    Ref<Figure> figure;
};

/// Who a hero is. Only those who have owned him may read it.
class HeroAchivesInfoPage final : public Component {
public:
    void OnConstruct() override;
    void Init(const HeroMainTableData& hero, const HeroAchivesTableData* page);

private:
    void ShowFriends(const char* list, const char* empty, const std::vector<int>& groups);

    std::string voice;
};

/// One hero of the archives, among those whom the player turns through.
class HeroAchiveRecordWindow final : public PageWindow {
public:
    WindowPage SelfPage() const override { return WindowPage::HeroAchiveRecordWindow; }
    void InitData(EventArgs* args) override;

protected:
    void OnInit() override;
    void OnShown() override;

private:
    void Show(const HeroMainTableData& row);
    void ShowFigure();
    void Turn(int by);
    void OnLeft() { Turn(-1); }
    void OnRight() { Turn(1); }
    void OnFigure();
    void OnInfoPage();
    void OnComment();
    void OnBack();

    Ref<Component> panel;
    const HeroMainTableData* hero = nullptr;
    std::vector<const HeroMainTableData*> heroes;
    bool isLock = false;
    Ref<Figure> figure;
};

}  // namespace Orvane
