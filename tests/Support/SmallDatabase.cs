using System.Runtime.InteropServices;
using OVMod.Data;
using SQLitePCL;

namespace OVMod.Tests.Support;

/// <summary>
/// Fills the reference tables with a few rows. A line "tb_x: A B C" starts a table with its columns, and each following line
/// is a row. A cell with a point is a real number, digits are an integer, "-" is NULL, and everything else is text, as are
/// cells in quotes.
/// </summary>
public static class SmallDatabase
{
    public static void Load(string content)
    {
        Batteries_V2.Init();
        raw.sqlite3_open(":memory:", out var database);
        using (database)
        {
            var made = new HashSet<string>();
            var table = "";
            foreach (var line in content.Split('\n', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries))
            {
                if (line.StartsWith("tb_"))
                {
                    var columns = line.Split([' ', ':'], StringSplitOptions.RemoveEmptyEntries);
                    table = columns[0];
                    made.Add(table);
                    Run(database, $"CREATE TABLE {table} ({string.Join(',', columns[1..])})");
                }
                else
                {
                    Run(database, $"INSERT INTO {table} VALUES ({string.Join(',', line.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(Literal))})");
                }
            }
            foreach (var (type, name) in DataTableDef.s_tables)
            {
                var key = (string)type.GetProperty("KeyField")!.GetValue(Activator.CreateInstance(type))!;
                if (made.Add(name))
                    Run(database, $"CREATE TABLE {name} ({(key.Length > 0 ? key : "ID")})");
            }

            var memory = raw.sqlite3_serialize(database, "main", out var size, 0);
            var image = new byte[size];
            Marshal.Copy(memory, image, 0, image.Length);
            raw.sqlite3_free(memory);
            TableManager.LoadAll(image, "");
        }
    }

    private static string Literal(string cell) => cell switch
    {
        "-" => "NULL",
        ['"', .. var text, '"'] => $"'{text}'",
        _ when double.TryParse(cell, System.Globalization.CultureInfo.InvariantCulture, out _) => cell,
        _ => $"'{cell}'",
    };

    private static void Run(sqlite3 database, string sql)
    {
        if (raw.sqlite3_exec(database, sql) != raw.SQLITE_OK)
            throw new InvalidOperationException(raw.sqlite3_errmsg(database).utf8_to_string() + " in " + sql);
    }
}
