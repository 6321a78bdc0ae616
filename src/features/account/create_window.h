#pragma once

#include <string>

#include "data/table.h"
#include "ui/smart_res_window.h"

namespace Orvane {

struct RandomNameTableData {
    int id = 0;
    std::string firstname, middlename, lastname;
};

class RandomNameDataSet final : public TableSet {
public:
    static constexpr std::string_view file = "RandomNameData";
    Rows<RandomNameTableData> RandomNameList{this, "RandomNameList"};
};

/// The account has no role on this server yet: the player names one.
class CreateWindow final : public EnforceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::CreateWindow; }
    void SetData(EventArgs*) override { isProtectWindow = true; }
    void RegisterEvent() override;

    /// 2 to 14 letters or digits, the first no digit.
    static bool IsLegalName(const std::string& name);
    /// Empty when the table has no name to give.
    static std::string RandomName(const RandomNameDataSet& names);

protected:
    void OnInit() override;
    void OnShown() override { OpenAnim(); }

private:
    void DrawName();
    void OnClickCommit();
    void ClearName() { Get("textEnter")->SetText(""); }
};

}  // namespace Orvane
