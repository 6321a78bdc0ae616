#pragma once

#include "data/table.h"

namespace Orvane {

struct DescriptionTableData {
    int id = 0;
    std::string DescriptionText;
};

struct ClientDescriptionData {
    std::string id;
    std::string DescriptionText;
};

/// The game's texts, by number and by key.
class DescriptionDataSet final : public TableSet {
public:
    static constexpr std::string_view file = "DescriptionData";
    const DescriptionTableData* GetDescriptionData(int id) const { return DescriptionList.Find(id); }
    /// The text, or an empty one.
    std::string GetDescription(int id) const;
    /// The text, or the key itself.
    std::string GetClientDescription(const std::string& key) const;

    bool Overlays() const override { return true; }

    Rows<DescriptionTableData> DescriptionList{this, "DescriptionList", &DescriptionTableData::id};
    Rows<ClientDescriptionData, std::string> clientDescriptionList{this, "clientDescriptionList", &ClientDescriptionData::id};
};

struct ServerErrorTableData {
    int id = 0;  ///< a reply's result code
    std::string key;
    std::string ChineseSimplified;  ///< what the player reads
};

/// What the player reads when the server refuses something.
class ServerErrorDataSet final : public TableSet {
public:
    static constexpr std::string_view file = "ServerErrorData";

    const ServerErrorTableData* GetServerErrorData(int code) const { return ServerErrorList.Find(code); }
    std::string GetServerErrorMsg(int code) const;

    Rows<ServerErrorTableData> ServerErrorList{this, "ServerErrorList", &ServerErrorTableData::id};
};

struct MultiLanguageData {
    std::string multiLanguageID;
    std::string content;
};

class MultiLanguageDataSet final : public TableSet {
public:
    static constexpr std::string_view file = "MultiLanguageData";
    /// None after a log line.
    const MultiLanguageData* GetMultiLanguageData(const std::string& id) const;

    Rows<MultiLanguageData, std::string> languageList{this, "languageList", &MultiLanguageData::multiLanguageID};
};

/// A text of the screens beside its translation.
struct LocalizationData {
    std::string cn, en, dataid, uiname;
};

class LocalizationDataSet final : public TableSet {
public:
    static constexpr std::string_view file = "LocalizationData";
    const std::string* GetLocalization2OtherLanguageData(const std::string& cn) const {
        const LocalizationData* row = languageList.Find(cn);
        return row ? &row->en : nullptr;
    }

    Rows<LocalizationData, std::string> languageList{this, "languageList", &LocalizationData::cn};
};

}  // namespace Orvane
