#pragma once
#include <cstdint>
#include <map>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

struct sqlite3;
struct sqlite3_stmt;

namespace Server {

struct DamagedDatabase : std::runtime_error {  // not one that is locked, or a full disk
    using std::runtime_error::runtime_error;
};

// SQLite with values only ever bound, never written into the SQL. Not to be used by two threads at once.
class Database {
public:
    struct Value {  // to bind
        std::optional<std::string_view> text;
        std::int64_t integer = 0;
        Value(std::string_view t) : text(t) {}
        Value(const std::string& t) : text(t) {}
        Value(const char* t) : text(t) {}
        Value(std::int64_t i) : integer(i) {}
        Value(int i) : integer(i) {}
    };
    struct Row : std::vector<std::string> {
        std::int64_t Integer(std::size_t column) const {
            return (*this)[column].empty() ? 0 : std::stoll((*this)[column]);
        }
    };

    explicit Database(const std::string& file);  // looks through all of it; throws std::runtime_error
    ~Database();
    Database(const Database&) = delete;
    template <class... A> std::vector<Row> Run(const char* sql, const A&... values) {
        return Run(sql, std::initializer_list<Value>{Value(values)...});
    }
    std::vector<Row> Run(const char* sql, std::initializer_list<Value> values);  // throws std::runtime_error
    std::int64_t LastId() const;

    struct Transaction {  // all or nothing
        Database& database;
        bool done = false;
        explicit Transaction(Database& d) : database(d) { d.Run("BEGIN IMMEDIATE"); }
        void Commit() {
            database.Run("COMMIT");
            done = true;
        }
        ~Transaction() {
            if (!done)
                try {
                    database.Run("ROLLBACK");
                } catch (...) {
                }
        }
    };

private:
    Database() = default;
    void Check(int result) const;
    sqlite3* connection = nullptr;
    std::map<std::string, sqlite3_stmt*, std::less<>> prepared;
};

}
