/*
 * Turns the server's files into rows of the same form as those of the tables. Read goes through
 * the names in Schema.ServerFiles, skips files that do not exist, and picks Notices, Json or Sheet
 * by the file's name. Each row keeps its file and its line, counted from 1, for later reports.
 * TableBuilder gives these rows to TableChecker but does not add them to the rows of the database.
 */
using System.Text;
using System.Text.Json;

namespace OVMod.ContentBuilder.Tables;

/// <summary>
/// Reads the files of content/server as rows, so that their names are checked like those of the tables. <see cref="Schema"/>
/// describes them.
/// </summary>
public static class ServerFiles
{
    public const string Folder = "content/server";

    /// <summary>The properties whose own properties are names of articles, and not known words.</summary>
    private static readonly string[] s_lists = ["id", "items", "points", "tickets", "gifts", "holds", "missions"];

    /// <summary>
    /// The query is lazy: files are read and errors reported while the result is enumerated, so a
    /// second enumeration would report them again.
    /// </summary>
    public static IEnumerable<TableRow> Read(Sources sources, Action<string, int, string> report) =>
        from table in Schema.ServerFiles.Keys
        let file = $"{Folder}/{table}"
        where sources.Exists(file)
        from row in table == "notices.txt" ? Notices(table, file, sources.ReadText(file))
            : table.EndsWith(".json", StringComparison.Ordinal) ? Json(table, file, sources.ReadText(file), report)
            : Sheet(table, file, sources.ReadText(file), report)
        select row;

    /// <summary>A cell with several words gives each a row of its own after the first.</summary>
    private static IEnumerable<TableRow> Sheet(string table, string file, string text, Action<string, int, string> report)
    {
        const StringSplitOptions tidy = StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries;
        string[]? columns = null;
        foreach (var (line, number) in Lines(text))
        {
            // Two blanks separate cells. Longer gaps leave empty pieces or a leading blank, which
            // the options remove, while a single blank stays inside the cell.
            var cells = line.Split("  ", tidy);
            if (columns is null)
                columns = cells;
            else if (cells.Length != columns.Length)
                report(file, number, $"There are {cells.Length} cells for {columns.Length} columns");
            else
            {
                // The first words of all cells stay together, so that rules over several columns
                // can see them. For a cell "A B C", this row holds A, and B and C follow in rows
                // with that column alone.
                yield return new TableRow(table, columns.Zip(cells).ToDictionary(cell => cell.First, cell => Values.Cell(cell.Second.Split(' ')[0])), file, number);
                foreach (var (column, cell) in columns.Zip(cells))
                    foreach (var word in cell.Split(' ').Skip(1))
                        yield return new TableRow(table, new() { [column] = word }, file, number);
            }
        }
    }

    /// <summary>The notices that are ids of texts. Others are sent as they stand.</summary>
    private static IEnumerable<TableRow> Notices(string table, string file, string text) =>
        Lines(text).Where(line => !line.Text.Contains(' ')).Select(line => new TableRow(table, new() { ["text"] = line.Text }, file, line.Number));

    /// <summary>
    /// Numbers are given before empty lines and comments are dropped, so they match the file.
    /// </summary>
    private static IEnumerable<(string Text, int Number)> Lines(string text) =>
        text.Split('\n').Select((line, index) => (line.Trim(), index + 1)).Where(line => line.Item1.Length > 0 && line.Item1[0] != '#');

    /// <summary>A row for each value, with the name of its property as the column.</summary>
    private static List<TableRow> Json(string table, string file, string text, Action<string, int, string> report)
    {
        var bytes = Encoding.UTF8.GetBytes(text);
        var rows = new List<TableRow>();
        var reader = new Utf8JsonReader(bytes, new JsonReaderOptions { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true });
        try
        {
            reader.Read();
            // Starting with "id" makes the property names of an outermost object ids. {"A":
            // {"items": {"B": 2}}} gives the rows id=A, items="" and items=B, and none for the
            // number.
            ReadValue(ref reader, "id");
        }
        catch (JsonException e)
        {
            // LineNumber counts from 0. Rows read before the error are still returned.
            report(file, 1 + (int)(e.LineNumber ?? 0), e.Message.Split(" LineNumber")[0]);
        }
        return rows;

        void ReadValue(ref Utf8JsonReader reader, string property)
        {
            switch (reader.TokenType)
            {
                case JsonTokenType.StartArray:
                    // The elements take the array's property, so "holds": ["A", "B"] gives two
                    // rows for holds.
                    while (reader.Read() && reader.TokenType != JsonTokenType.EndArray)
                        ReadValue(ref reader, property);
                    break;
                case JsonTokenType.StartObject:
                    while (reader.Read() && reader.TokenType != JsonTokenType.EndObject)
                    {
                        var name = reader.GetString()!;
                        var isListed = s_lists.Contains(property);
                        // Below a listed property the name itself is the value to check. Any other
                        // name becomes a column with an empty value, so that the checker can
                        // report it if the schema has no such column.
                        Add(ref reader, isListed ? property : name, isListed ? name : "");
                        // Moves from the name to its value. ReadValue stops on the last token of
                        // that value, so the loop's next Read finds the next name or the end of
                        // the object.
                        reader.Read();
                        ReadValue(ref reader, isListed ? "" : name);
                    }
                    break;
                case JsonTokenType.String when property.Length > 0:
                    // Worn things are written with their upgrades: "WP_SAW_6+10".
                    Add(ref reader, property, reader.GetString()!.Split('+')[0]);
                    break;
            }
        }

        // The line is one more than the line feeds before the token, which is why the bytes must
        // be the ones that the reader runs over.
        void Add(ref Utf8JsonReader reader, string column, string value) =>
            rows.Add(new TableRow(table, new() { [column] = value }, file, 1 + bytes.AsSpan(0, (int)reader.TokenStartIndex).Count((byte)'\n')));
    }
}
