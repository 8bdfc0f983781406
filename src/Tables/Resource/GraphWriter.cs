using System.Text;

namespace Willowgate.Tables;

/// <summary>What a member of a written class holds.</summary>
enum GraphType { Text, Texts, Single, Whole, Unsigned }

sealed record GraphClass(string Name, (string Property, GraphType Type)[] Members);

/// <summary>Writes a list of rows below one root object in the binary form of .NET remoting.</summary>
static class GraphWriter
{
    const string Library = "Resource, Version=0.0.0.0, Culture=neutral, PublicKeyToken=null";
    const string Platform = "mscorlib, Version=4.0.0.0, Culture=neutral, PublicKeyToken=b77a5c561934e089";
    const string TextList = $"System.Collections.Generic.List`1[[System.String, {Platform}]]";

    // Record, member and primitive type codes of the format.
    const byte Again = 1, PlatformClass = 4, OwnClass = 5, Text = 6, Array = 7, Reference = 9, End = 11, Names = 12, TextArray = 17;
    const byte IsNumber = 0, IsText = 1, IsPlatformClass = 3, IsOwnClass = 4, IsTextArray = 6;
    const byte Whole = 8, Single = 11, Unsigned = 15;

    const int Root = 1, LibraryId = 2, List = 3, Items = 4, FirstFree = 5;

    public static byte[] Write(string root, string property, GraphClass type, IEnumerable<object[]> values)
    {
        var rows = values.ToArray();
        using var bytes = new MemoryStream();
        using var to = new BinaryWriter(bytes, Encoding.UTF8);
        to.Write((byte)0);
        foreach (int number in (int[])[Root, -1, 1, 0])
            to.Write(number);
        to.Write(Names);
        to.Write(LibraryId);
        to.Write(Library);

        string list = $"System.Collections.Generic.List`1[[{type.Name}, {Library}]]";
        Class(to, OwnClass, Root, root, [BundleLists.Member(property)]);
        to.Write(IsPlatformClass);
        to.Write(list);
        to.Write(LibraryId);
        Refer(to, List);

        Class(to, PlatformClass, List, list, ["_items", "_size", "_version"]);
        to.Write((byte[])[IsOwnClass, IsNumber, IsNumber]);
        to.Write($"{type.Name}[]");
        to.Write(LibraryId);
        to.Write((byte[])[Whole, Whole]);
        Refer(to, Items);
        to.Write(rows.Length);
        to.Write(0);

        to.Write(Array);
        to.Write(Items);
        to.Write((byte)0);          // one dimension
        to.Write(1);
        to.Write(rows.Length);
        to.Write(IsOwnClass);
        to.Write(type.Name);
        to.Write(LibraryId);
        for (int i = 0; i < rows.Length; i++)
            Refer(to, FirstFree + i);
        Rows(to, type, rows);
        to.Write(End);
        to.Flush();
        return bytes.ToArray();
    }

    static void Rows(BinaryWriter to, GraphClass type, object[][] rows)
    {
        int next = FirstFree + rows.Length;
        var lists = new List<(int Id, IReadOnlyList<string> Texts)>();
        for (int i = 0; i < rows.Length; i++)
        {
            if (i == 0)
                Describe(to, type);
            else
            {
                to.Write(Again);
                to.Write(FirstFree + i);
                to.Write(FirstFree);
            }
            foreach (object value in rows[i])
                switch (value)
                {
                    case string text: Put(to, next++, text); break;
                    case float number: to.Write(number); break;
                    case int number: to.Write(number); break;
                    case uint number: to.Write(number); break;
                    case IReadOnlyList<string> texts:
                        lists.Add((next, texts));
                        Refer(to, next);
                        next += 2;
                        break;
                }
        }
        foreach (var (id, texts) in lists)
        {
            Class(to, PlatformClass, id, TextList, ["_items", "_size", "_version"]);
            to.Write((byte[])[IsTextArray, IsNumber, IsNumber, Whole, Whole]);
            Refer(to, id + 1);
            to.Write(texts.Count);
            to.Write(0);
            to.Write(TextArray);
            to.Write(id + 1);
            to.Write(texts.Count);
            foreach (string text in texts)
                Put(to, next++, text);
        }
    }

    static void Describe(BinaryWriter to, GraphClass type)
    {
        Class(to, OwnClass, FirstFree, type.Name, [.. type.Members.Select(member => BundleLists.Member(member.Property))]);
        foreach (var (_, kind) in type.Members)
            to.Write(kind switch { GraphType.Text => IsText, GraphType.Texts => IsPlatformClass, _ => IsNumber });
        foreach (var (_, kind) in type.Members)
            if (kind == GraphType.Texts)
                to.Write(TextList);
            else if (kind != GraphType.Text)
                to.Write(kind switch { GraphType.Single => Single, GraphType.Unsigned => Unsigned, _ => Whole });
        to.Write(LibraryId);
    }

    static void Class(BinaryWriter to, byte kind, int id, string name, string[] members)
    {
        to.Write(kind);
        to.Write(id);
        to.Write(name);
        to.Write(members.Length);
        foreach (string member in members)
            to.Write(member);
    }

    static void Put(BinaryWriter to, int id, string text)
    {
        to.Write(Text);
        to.Write(id);
        to.Write(text);
    }

    static void Refer(BinaryWriter to, int id)
    {
        to.Write(Reference);
        to.Write(id);
    }
}
