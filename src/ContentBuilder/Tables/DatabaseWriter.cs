/*
 * Turns table rows into an SQLite file. Write opens the connection and, in one transaction,
 * creates the tables of the schema, inserts the rows table by table and indexes the key columns;
 * then it compacts the file. Insert passes the cells through Convert, because strict tables refuse
 * values that do not fit the column's type.
 */
using Microsoft.Data.Sqlite;

namespace OVMod.ContentBuilder.Tables;

/// <summary>Writes the rows into an SQLite file with strict tables, which is encrypted if there is a key.</summary>
public static class DatabaseWriter
{
    public static void Write(string path, string key, IEnumerable<TableRow> rows)
    {
        SQLitePCL.Batteries_V2.Init();
        // A pooled connection would keep the file open after it is disposed.
        var settings = new SqliteConnectionStringBuilder { DataSource = path, Pooling = false };
        if (key.Length > 0)
            settings.Password = key;
        using var connection = new SqliteConnection(settings.ToString());
        connection.Open();
        using (var transaction = connection.BeginTransaction())
        {
            foreach (var table in Schema.Tables.Values)
                Run(connection, MakeTable(table));
            foreach (var table in rows.GroupBy(row => row.Table))
                Insert(connection, Schema.Tables[table.Key], table);
            // Building an index over finished rows is cheaper than updating it with each insert.
            // It is not unique, so it lets repeated keys pass.
            foreach (var table in Schema.Tables.Values)
                if (table.Columns.Find(column => column.IsKey) is { } keyColumn)
                    Run(connection, $"CREATE INDEX {table.Name}_key ON {table.Name} ({keyColumn.Name})");
            transaction.Commit();
        }
        // SQLite refuses VACUUM inside a transaction, so this has to follow the commit.
        Run(connection, "VACUUM");
    }

    /// <summary>A cell's value in the type of its column; null for an empty cell.</summary>
    public static object? Convert(Column column, object? value) => value switch
    {
        null or "" => null,
        _ when column.Type == "TEXT" => Values.Text(value),
        _ when column.Type == "REAL" => Values.Number(value),
        _ => checked((long)Math.Round(Values.Number(value), MidpointRounding.AwayFromZero)),
    };

    /// <summary>
    /// A column with a source becomes a generated column, which SQLite computes from that
    /// expression.
    /// </summary>
    private static string MakeTable(TableSchema table) => $"CREATE TABLE {table.Name} ("
        + string.Join(", ", table.Columns.Select(column => $"{column.Name} {column.Type}"
            + (column.Source == null ? "" : $" AS ({column.Source})")))
        + ") STRICT";

    private static void Insert(SqliteConnection connection, TableSchema table, IEnumerable<TableRow> rows)
    {
        // SQLite does not allow values for generated columns in an INSERT.
        var columns = table.Columns.FindAll(column => column.Source == null);
        using var command = connection.CreateCommand();
        command.CommandText = $"INSERT INTO {table.Name} ({string.Join(", ", columns.Select(column => column.Name))}) VALUES ("
            + string.Join(", ", columns.Select((_, i) => "$" + i)) + ")";
        var parameters = columns.Select((_, i) => command.Parameters.AddWithValue("$" + i, null)).ToList();
        foreach (var row in rows)
        {
            // A column that the row lacks is stored as NULL, like an empty cell. The library
            // rejects a plain null as a parameter's value, hence DBNull.
            for (var i = 0; i < columns.Count; i++)
                parameters[i].Value = Convert(columns[i], row.Cells.GetValueOrDefault(columns[i].Name)) ?? DBNull.Value;
            command.ExecuteNonQuery();
        }
    }

    private static void Run(SqliteConnection connection, string sql)
    {
        using var command = connection.CreateCommand();
        command.CommandText = sql;
        command.ExecuteNonQuery();
    }
}
