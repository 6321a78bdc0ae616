#pragma once

#include "data/table.h"

namespace Orvane {

struct DescriptionTableData {
    int id = 0;
    std::string DescriptionText;
};
TABLE_FIELDS(DescriptionTableData, id, DescriptionText)

struct ClientDescriptionData {
    std::string id;
    std::string DescriptionText;
};
TABLE_FIELDS(ClientDescriptionData, id, DescriptionText)

/// The game's texts, by number and by key.
class DescriptionDataSet final : public CallbackScriptableObject {
public:
    std::vector<TableList> Lists() override {
        return {ListOf("DescriptionList", DescriptionList), ListOf("clientDescriptionList", clientDescriptionList)};
    }
    void OnLoadFinished() override;

    const DescriptionTableData* GetDescriptionData(int id) const { return DescriptionDict.Find(id); }
    /// The text, or an empty one.
    std::string GetDescription(int id) const;
    /// The text, or the key itself.
    std::string GetClientDescription(const std::string& key) const;

    bool Overlays() const override { return true; }

    std::vector<DescriptionTableData> DescriptionList;
    std::vector<ClientDescriptionData> clientDescriptionList;

private:
    TableIndex<DescriptionTableData> DescriptionDict;
    TableIndex<ClientDescriptionData, std::string> clientDescriptDict;
};

struct ServerErrorTableData {
    int id = 0;  ///< a reply's result code
    std::string key;
    std::string ChineseSimplified;  ///< what the player reads
};
TABLE_FIELDS(ServerErrorTableData, id, key, ChineseSimplified)

/// What the player reads when the server refuses something.
class ServerErrorDataSet final : public CallbackScriptableObject {
public:
    std::vector<TableList> Lists() override { return {ListOf("ServerErrorList", ServerErrorList)}; }
    void OnLoadFinished() override { ServerErrorDict.Build(ServerErrorList, &ServerErrorTableData::id); }

    const ServerErrorTableData* GetServerErrorData(int code) const { return ServerErrorDict.Find(code); }
    std::string GetServerErrorMsg(int code) const;

    std::vector<ServerErrorTableData> ServerErrorList;

private:
    TableIndex<ServerErrorTableData> ServerErrorDict;
};

struct MultiLanguageData {
    std::string multiLanguageID;
    std::string content;
};
TABLE_FIELDS(MultiLanguageData, multiLanguageID, content)

class MultiLanguageDataSet final : public CallbackScriptableObject {
public:
    std::vector<TableList> Lists() override { return {ListOf("languageList", languageList)}; }
    void OnLoadFinished() override { languageDict.Build(languageList, &MultiLanguageData::multiLanguageID); }
    /// None after a log line.
    const MultiLanguageData* GetMultiLanguageData(const std::string& id) const;

    std::vector<MultiLanguageData> languageList;

private:
    TableIndex<MultiLanguageData, std::string> languageDict;
};

/// A text of the screens beside its translation.
struct LocalizationData {
    std::string cn, en, dataid, uiname;
};
TABLE_FIELDS(LocalizationData, cn, en, dataid, uiname)

class LocalizationDataSet final : public CallbackScriptableObject {
public:
    std::vector<TableList> Lists() override { return {ListOf("languageList", languageList)}; }
    void OnLoadFinished() override { InitLanguageDic(); }
    void InitLanguageDic() { cn_enDic.Build(languageList, &LocalizationData::cn); }
    const std::string* GetLocalization2OtherLanguageData(const std::string& cn) const {
        const LocalizationData* row = cn_enDic.Find(cn);
        return row ? &row->en : nullptr;
    }

    std::vector<LocalizationData> languageList;

private:
    TableIndex<LocalizationData, std::string> cn_enDic;
};

}  // namespace Orvane
