using System.Text;

namespace Willowgate.ContentBuilder.Tables;

/// <summary>Writes rows as the game reads them: back to back, little-endian, strings with a length prefix.</summary>
static class TableFile
{
    public static byte[] Bytes(SourceTable table)
    {
        var stream = new MemoryStream();
        using var writer = new BinaryWriter(stream, Encoding.UTF8);
        foreach (var row in table.Rows)
            for (int index = 0; index < row.Length; index++)
                Write(writer, table.Schema.Columns[index].Type, row[index].Text);
        return stream.ToArray();
    }

    static void Write(BinaryWriter writer, ColumnType type, string text)
    {
        switch (type)
        {
            case ColumnType.I32:
                writer.Write(NumberCell.I32(text));
                break;
            case ColumnType.I16:
                writer.Write((short)NumberCell.I32(text));
                break;
            case ColumnType.F32:
                writer.Write(NumberCell.F32(text));
                break;
            case ColumnType.Str:
                writer.Write(text);
                break;
        }
    }
}
