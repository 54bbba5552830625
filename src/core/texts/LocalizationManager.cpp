/*
 * Finds a text by its key and shapes it for display. onCreated indexes the rows once;
 * GetLocalizedValue then picks the column for the language number in MainController::optionData,
 * and Value applies plural, colon and case. Each LocalizedText runs both on start and again
 * whenever LangChanged is raised, so a change of language shows on started labels only after that
 * event.
 */
#include "core/texts/LocalizationManager.h"

#include "core/records/OptionsData.h"
#include "core/start/MainController.h"
#include "platform/text/Unicode.h"

DESCRIPTION(LocalizedTextFont, Component)
DESCRIPTION(LocalizedTextOtherLanguage, Component, text)
RECORD_DESCRIPTION(LocalizedTextData, data, Value, others)
DESCRIPTION(TextTable, Component, rows)
DESCRIPTION(LocalizationManager, Component, languageName, _data, tables)
DESCRIPTION(LocalizedText, Component, key, isplurals, issemicolon, _type, _runType)

void LocalizationManager::onCreated() {
  // The first manager stays; a later one removes its own object before it touches the shared
  // instance.
  if (instance) return object().destroy();
  instance = this;
  object().surviveSceneChanges();
  // Nine languages are large: the tables stay where they are, in templates, which are never unloaded.
  const auto list = [this](const List<LocalizedTextData>& rows) {
    // emplace keeps an existing entry, so _data wins over the tables. The index points into the
    // rows, so these lists must not change afterwards.
    for (const LocalizedTextData& row : rows) rowOfKey.emplace(row.data, &row);
  };
  list(_data);
  for (const Ref<TextTable>& table : tables)
    if (table) list(table->rows);
}

std::string LocalizationManager::GetLocalizedValue(const std::string& key) const {
  auto found = rowOfKey.find(key);
  if (found == rowOfKey.end()) return key;
  const LocalizedTextData& row = *found->second;
  // Language 0 is the default and gives -1; language 2 reads others[1].
  int other = MainController::optionData->language - 1;
  bool translated = other >= 0 && other < row.others.count() && !row.others[other].empty();
  if (translated) return row.others[other];
  return row.Value.empty() ? row.data : row.Value;
}

std::string LocalizationManager::UppercaseFirst(const std::string& s) { return firstUpperCase(s); }

std::string LocalizationManager::Value(std::string value, CaseType type, bool isPlural, bool withColon) const {
  bool isDefaultLanguage = MainController::optionData->language == 0;
  // The ending and the colon go on before the case is applied: "speed_limit" in the plural, with a
  // colon and firstcaseUpper, becomes "speed_limits:" and then " Speed Limits:", with a space
  // before each word.
  if (isPlural && isDefaultLanguage) value += "s";
  if (withColon) value += ":";
  if (isDefaultLanguage && type == CaseType::firstcaseUpper) {
    std::string words;
    for (const std::string& word : split(value, '_')) words += " " + UppercaseFirst(word);
    return words;
  }
  // Other languages get a capital first letter even for `none`; upper and lower are applied after
  // it.
  if (!isDefaultLanguage) value = UppercaseFirst(value);
  if (type == CaseType::upper) value = upperCase(value);
  if (type == CaseType::lower) value = lowerCase(value);
  return replaced(value, "_", " ");
}

void LocalizedText::onStart() {
  LocalizationManager::LangChanged.add(this, &LocalizedText::Language);
  text = object().find<Label>();
  Language();
}

void LocalizedText::Language() {
  if (!text || !LocalizationManager::instance) return;
  std::string translated = LocalizationManager::instance->GetLocalizedValue(key);
  // An empty text leaves the label as it is.
  if (!translated.empty()) text->text = LocalizationManager::instance->Value(translated, _type, isplurals, issemicolon);
}
