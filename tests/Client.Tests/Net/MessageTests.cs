/*
 * Guards the wire format of the messages. WireModel supplies the parsed schema, random records and
 * a second serializer, and the generated classes are checked against all three: their number and
 * kinds, the table from id to class, and their bytes in both directions. Further tests feed
 * hand-written bodies to ReadFrom and look at what WriteTo makes of them, through the helper
 * Bytes.
 */
using Willowgate.MessageGenerator;
using Xunit.Abstractions;

namespace Willowgate.Tests.Net;

public class MessageTests(ITestOutputHelper output)
{
    /// <summary>These are what servers speak. New messages may be added to them.</summary>
    [Fact]
    public void No_message_or_field_is_lost_or_changed()
    {
        var schema = WireModel.Schema;
        var fields = schema.Classes.SelectMany(type => type.Fields).ToList();
        output.WriteLine($"schema: {schema.Classes.Count} classes, {fields.Count} fields, {schema.Ids.Count} ids");
        var handled = schema.Ids.Where(id => id.IsHandled).Select(id => id.Number).ToHashSet();
        // An id that the schema marks as handled needs a route; a route without such a mark is not
        // reported.
        Assert.Empty(handled.Except(MessageRoutes.All.Select(route => route.Id)).ToList());

        // Counts fields by type, repetition and default, with keys such as "int32 optional -1".
        var kinds = fields
            .CountBy(field =>
                $"{(field.IsRecord ? "record" : field.Type)} {(field.IsRepeated ? "repeated" : field.IsRequired ? "required" : "optional")} {field.Default}")
            .ToDictionary();
        // Lower limits, so additions pass. A field that turns from required to optional leaves one
        // kind for another, and the loss in the first is what shows.
        var least = new Dictionary<string, int>
        {
            ["int32 required 0"] = 1247,
            ["int32 optional 0"] = 190,
            ["int32 optional -1"] = 18,
            ["int32 repeated 0"] = 28,
            ["int64 required 0"] = 264,
            ["int64 optional 0"] = 18,
            ["int64 repeated 0"] = 6,
            ["string required 0"] = 181,
            ["string optional 0"] = 47,
            ["double required 0"] = 2,
            ["record required 0"] = 18,
            ["record optional 0"] = 17,
            ["record repeated 0"] = 178,
            ["classes without fields"] = 67,
            ["classes with an id"] = 652,
            ["classes without an id"] = 97,
            ["ids"] = 658,
            ["sent ids"] = 179,
            ["handled ids"] = 246,
        };
        kinds["classes without fields"] = schema.Classes.Count(type => type.Fields.Count == 0);
        kinds["classes with an id"] = schema.Classes.Count(type => type.Id != 0);
        kinds["classes without an id"] = schema.Classes.Count(type => type.Id == 0);
        kinds["ids"] = schema.Ids.Count;
        kinds["sent ids"] = schema.Ids.Count(id => id.IsSent);
        kinds["handled ids"] = schema.Ids.Count(id => id.IsHandled);
        // A kind that has vanished altogether counts as 0 and is listed like the others, instead
        // of throwing.
        Assert.Empty(least.Where(kind => kinds.GetValueOrDefault(kind.Key) < kind.Value)
            .Select(kind => $"{kind.Key}: {kinds.GetValueOrDefault(kind.Key)} instead of at least {kind.Value}"));
        // The ids without a class, which are the difference between 658 ids and 652 classes with
        // an id. A further one has to be entered here, in schema order.
        Assert.Equal([9001, 9002, 12026, 12030, 12031, 32070], schema.Ids.Where(id => id.Class == null).Select(id => id.Number));
    }

    [Fact]
    public void Every_id_makes_its_own_class()
    {
        foreach (var id in WireModel.Schema.Ids)
        {
            // For an id without a class New returns null, and the next two checks then compare
            // null with null.
            var message = MessageTable.New(id.Number);
            Assert.Equal(id.Class, message?.GetType().Name);
            Assert.Equal(id.Class == null ? null : id.Number, message?.MessageId);
            // An enum value without a name prints as its number, so a missing GameCode member
            // fails here.
            Assert.Equal(id.Name, ((GameCode)id.Number).ToString());
        }
        Assert.Null(MessageTable.New(12345));
        Assert.Null(MessageTable.New(-1));
    }

    /// <summary>
    /// A line with three parts gives number, name and class of an id; a line with one part declares
    /// a class. The cases repeat, in turn, a number, a name, the class of an id and a declaration.
    /// </summary>
    [Theory]
    [InlineData("1 A a|1 B b|a|b", "1")]
    [InlineData("1 A a|2 A b|a|b", "A")]
    [InlineData("1 A a|2 B a|a|b", "a")]
    [InlineData("1 A a|a|a", "a")]
    public void What_is_given_twice_is_named(string lines, string twice) =>
        Assert.StartsWith($"{twice} stands twice", Assert.Throws<FormatException>(() => Schema.Parse(lines.Replace('|', '\n'))).Message);

    /// <summary>Every class against another serializer that knows only the schema: the same bytes, and each reads the other's.</summary>
    [Fact]
    public void Every_class_encodes_like_an_independent_serializer()
    {
        foreach (var type in WireModel.Schema.Classes)
            for (var seed = 0; seed < 20; seed++)
            {
                // The seed makes a failure repeatable, and the message below names it.
                var record = WireModel.Random(type.Name, new Random(seed));
                var ours = Bytes(record);
                var theirs = new MemoryStream();
                WireModel.Other.Serialize(theirs, record);
                Assert.True(ours.AsSpan().SequenceEqual(theirs.ToArray()), $"{type.Name}, seed {seed}: {record}");

                var read = (IRecord)Activator.CreateInstance(record.GetType())!;
                read.ReadFrom(theirs.ToArray());
                Assert.Equal(record.ToString(), read.ToString());
                Assert.Equal(ours, Bytes(read));
                // The opposite direction: the other serializer reads our bytes, and writing its
                // record must give them again.
                var readThere = (IRecord)WireModel.Other.Deserialize(record.GetType(), new MemoryStream(ours));
                Assert.Equal(ours, Bytes(readThere));

                // Clear must leave nothing behind, not even unknown fields, so the record then
                // encodes like a new one.
                read.Clear();
                Assert.Equal(Bytes((IRecord)Activator.CreateInstance(record.GetType())!), Bytes(read));
            }
    }

    /// <summary>What arrives, and what is written after it was read; null: it is refused.</summary>
    [Theory]
    [InlineData(typeof(c2gs_reconnect), "08 01 10 02 08 03", "08 03 10 02")]                    // the later number wins
    [InlineData(typeof(c2gs_reconnect), "08 01", "08 01 10 00")]                                // a required one may be missing
    [InlineData(typeof(c2gs_reconnect), "08 01 78 05 10 02", "08 01 10 02 78 05")]              // an unknown one is kept and comes last
    [InlineData(typeof(c2gs_reconnect), "7A 01 AB 08 01 7D 01 02 03 04 10 02", "08 01 10 02 7A 01 AB 7D 01 02 03 04")]
    [InlineData(typeof(c2gs_heart_beat), "", "08 00")]
    [InlineData(typeof(c2ls_heart), "78 05", "78 05")]
    [InlineData(typeof(gs2c_reset_task_list), "0A 03 01 AC 02 08 05 12 00", "08 01 08 AC 02 08 05")]    // packed numbers
    [InlineData(typeof(gs2c_monster_move_info), "2A 02 08 01 2A 02 10 02", "08 00 10 00 18 00 20 00 2A 06 08 01 10 02 18 00")]   // a record in two parts
    [InlineData(typeof(c2gs_reconnect), "0A 01 01", null)]                                      // a text where a number belongs
    [InlineData(typeof(c2gs_reconnect), "7B 08 01 7C", null)]                                   // an unused wire type
    [InlineData(typeof(c2gs_reconnect), "00 01", null)]
    [InlineData(typeof(c2gs_reconnect), "08", null)]
    [InlineData(typeof(c2gs_reconnect), "08 FF FF FF FF FF FF FF FF FF FF 01", null)]
    [InlineData(typeof(c2gs_reconnect), "7A 05 01", null)]
    [InlineData(typeof(gs2c_monster_move_info), "2A 02 08", null)]
    public void Odd_bodies(Type type, string arrives, string? written)
    {
        var message = (IMessage)Activator.CreateInstance(type)!;
        // A key is the field number times 8 plus the wire type. 0A 03 01 AC 02 is field 1 with
        // three packed bytes, the numbers 1 and 300; they are written singly as 08 01 08 AC 02.
        // The refused bodies include field number 0, a number longer than ten bytes, and lengths
        // that run past the end.
        var body = Convert.FromHexString(arrives.Replace(" ", ""));
        if (written == null)
        {
            Assert.Throws<WireException>(() => message.ReadFrom(body));
            return;
        }
        message.ReadFrom(body);
        Assert.Equal(written.Replace(" ", ""), Convert.ToHexString(Bytes(message)));
    }

    [Fact]
    public void Absent_required_texts_and_records_read_as_empty_but_unset_ones_are_not_written()
    {
        var read = new gs2c_monster_move_info();
        read.ReadFrom([]);
        Assert.NotNull(read.pos_infos);
        // Fields 1 to 4 are required numbers and are written even as zero; the unset record is
        // left out.
        Assert.Equal("0800100018002000", Convert.ToHexString(Bytes(new gs2c_monster_move_info())));

        foreach (var type in WireModel.Schema.Classes)
        {
            // The schema knows only bare names, so the namespace comes from a known message. The
            // argument true makes a missing class throw instead of giving null.
            var record = (IRecord)Activator.CreateInstance(typeof(IRecord).Assembly.GetType($"{typeof(c2gs_reconnect).Namespace}.{type.Name}", true)!)!;
            record.ReadFrom([]);
            // Numbers are boxed and can't be null, so this has force only for texts and records.
            Assert.All(type.Fields.Where(field => field.IsRequired), field => Assert.NotNull(record.GetType().GetField(field.Name)!.GetValue(record)));
        }
    }

    /// <summary>
    /// The writer goes by reference, so that what WriteTo has written can be seen in Written
    /// afterwards.
    /// </summary>
    static byte[] Bytes(IRecord record)
    {
        var to = new WireWriter(16);
        record.WriteTo(ref to);
        return to.Written.ToArray();
    }
}
