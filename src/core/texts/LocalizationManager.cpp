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
  if (instance) return object().destroy();
  instance = this;
  object().surviveSceneChanges();
  for (const Ref<TextTable>& table : tables) {
    if (!table) continue;
    for (LocalizedTextData row : table->rows) {
      if (row.Value.empty()) row.Value = row.data;
      _data.add(std::move(row));
    }
  }
  for (int i = 0; i < _data.count(); ++i) rowOfKey.emplace(_data[i].data, i);
}

std::string LocalizationManager::GetLocalizedValue(const std::string& key) const {
  auto found = rowOfKey.find(key);
  if (found == rowOfKey.end()) return key;
  const LocalizedTextData& row = _data[found->second];
  int other = MainController::optionData->language - 1;
  bool translated = other >= 0 && other < row.others.count() && !row.others[other].empty();
  return translated ? row.others[other] : row.Value;
}

std::string LocalizationManager::UppercaseFirst(const std::string& s) { return firstUpperCase(s); }

std::string LocalizationManager::Value(std::string value, CaseType type, bool isPlural, bool withColon) const {
  bool isDefaultLanguage = MainController::optionData->language == 0;
  if (isPlural && isDefaultLanguage) value += "s";
  if (withColon) value += ":";
  if (isDefaultLanguage && type == CaseType::firstcaseUpper) {
    std::string words;
    for (const std::string& word : split(value, '_')) words += " " + UppercaseFirst(word);
    return words;
  }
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
  if (!translated.empty()) text->text = LocalizationManager::instance->Value(translated, _type, isplurals, issemicolon);
}
