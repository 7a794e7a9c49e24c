#pragma once

// The client's languages.
inline constexpr const char* LANGUAGES[] = {"de_DE", "en_US", "es_ES", "fr_FR", "id_ID", "it_IT", "pl_PL",
                                            "pt_BR", "ru_RU", "tr_TR", "zh_CN", "hi_IN", "ar_AR"};
