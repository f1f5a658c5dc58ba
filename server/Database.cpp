#include "server/Database.h"
#include <sqlite3.h>

namespace Server {

Database::Database(const std::string& file) : Database() {  // so it is closed also when this throws
    if (sqlite3_open(file.c_str(), &connection) != SQLITE_OK)
        throw std::runtime_error(file + ": " + sqlite3_errmsg(connection));
    sqlite3_busy_timeout(connection, 5000);
    Run("PRAGMA journal_mode=WAL");
    Run("PRAGMA synchronous=NORMAL");
    Run("PRAGMA foreign_keys=ON");
    if (auto found = Run("PRAGMA quick_check(1)"); found.at(0)[0] != "ok")
        throw DamagedDatabase("database: " + found[0][0]);
}

Database::~Database() {
    for (auto& [sql, statement] : prepared)
        sqlite3_finalize(statement);
    sqlite3_close(connection);
}

void Database::Check(int result) const {
    if (result == SQLITE_OK || result == SQLITE_ROW || result == SQLITE_DONE)
        return;
    auto problem = std::string("database: ") + sqlite3_errmsg(connection);
    if (int kind = result & 0xff; kind == SQLITE_NOTADB || kind == SQLITE_CORRUPT)
        throw DamagedDatabase(problem);
    throw std::runtime_error(problem);
}

std::int64_t Database::LastId() const { return sqlite3_last_insert_rowid(connection); }

std::vector<Database::Row> Database::Run(const char* sql, std::initializer_list<Value> values) {
    auto& statement = prepared[sql];
    if (!statement)
        Check(sqlite3_prepare_v2(connection, sql, -1, &statement, nullptr));
    struct Reset {
        sqlite3_stmt* s;
        ~Reset() {
            sqlite3_reset(s);
            sqlite3_clear_bindings(s);
        }
    } reset{statement};
    int index = 0;
    for (auto& value : values) {
        ++index;
        if (value.text)
            Check(sqlite3_bind_text(statement, index, value.text->data(), int(value.text->size()), SQLITE_STATIC));
        else
            Check(sqlite3_bind_int64(statement, index, value.integer));
    }
    std::vector<Row> rows;
    int result;
    while ((result = sqlite3_step(statement)) == SQLITE_ROW) {
        auto& row = rows.emplace_back();
        for (int column = 0; column < sqlite3_column_count(statement); ++column) {
            auto text = reinterpret_cast<const char*>(sqlite3_column_text(statement, column));
            row.emplace_back(text ? text : "", text ? std::size_t(sqlite3_column_bytes(statement, column)) : 0);
        }
    }
    Check(result);
    return rows;
}

}
