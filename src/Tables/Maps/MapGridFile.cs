using System.Text;
using System.Text.Json;

namespace Willowgate.Tables;

/// <summary>The file format of a map's cells: one JSON object with the codes column by column.</summary>
public static class MapGridFile
{
    /// <summary>Throws an `InvalidDataException` when the file cannot be used.</summary>
    public static MapGrid Read(ReadOnlySpan<byte> file)
    {
        try
        {
            var (width, height, stride) = ReadSizes(file);
            if (width < 1 || height < 1 || (long)width * height > MapGrid.MaxCells)
                throw new InvalidDataException($"a map of {width} × {height} cells");
            if (stride < height)
                throw new InvalidDataException($"columns of {stride} cells for {height} rows");
            return new MapGrid(width, height, ReadCodes(file, width, height, stride));
        }
        catch (JsonException error)
        {
            throw new InvalidDataException(error.Message, error);
        }
    }

    public static byte[] Write(int width, int height, Func<int, int, byte> code)
    {
        var text = new StringBuilder($$"""{"w":{{width}},"h":{{height}},"xgridnum":{{width}},"ygridnum":{{height}},""")
            .Append("""
                "is_new_map":true,"data":[
                """);
        for (int x = 0; x < width; x++)
            for (int z = 0; z < height; z++)
                text.Append(code(x, z)).Append(',');
        text[^1] = ']';
        return Encoding.ASCII.GetBytes(text.Append('}').ToString());
    }

    static (int Width, int Height, int Stride) ReadSizes(ReadOnlySpan<byte> file)
    {
        int width = 0, height = 0, stride = 0;
        var json = new Utf8JsonReader(file);
        Enter(ref json);
        while (json.Read() && json.TokenType == JsonTokenType.PropertyName)
            if (json.ValueTextEquals("w"))
                width = Number(ref json);
            else if (json.ValueTextEquals("h"))
                height = Number(ref json);
            else if (json.ValueTextEquals("ygridnum"))
                stride = Number(ref json);
            else
                json.Skip();
        return (width, height, stride);
    }

    static byte[] ReadCodes(ReadOnlySpan<byte> file, int width, int height, int stride)
    {
        var json = new Utf8JsonReader(file);
        Enter(ref json);
        while (json.Read() && json.TokenType == JsonTokenType.PropertyName && !json.ValueTextEquals("data"))
            json.Skip();
        if (json.TokenType != JsonTokenType.PropertyName || !json.Read() || json.TokenType != JsonTokenType.StartArray)
            throw new InvalidDataException("no cells");
        byte[] codes = new byte[width * height];
        for (int x = 0; x < width; x++)
            for (int z = 0; z < stride; z++)
            {
                if (x == width - 1 && z == height)
                    return codes;
                if (!json.Read() || json.TokenType != JsonTokenType.Number || !json.TryGetByte(out byte code))
                    throw new InvalidDataException($"the cells end at column {x}, row {z}");
                if (z < height)
                    codes[z * width + x] = code;
            }
        return codes;
    }

    static void Enter(ref Utf8JsonReader json)
    {
        if (!json.Read() || json.TokenType != JsonTokenType.StartObject)
            throw new InvalidDataException("not a map");
    }

    static int Number(ref Utf8JsonReader json) =>
        json.Read() && json.TokenType == JsonTokenType.Number && json.TryGetInt32(out int number) ? number : 0;
}
