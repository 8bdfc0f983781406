using Willowgate.Tables;

namespace Willowgate.Gallery;

/// <summary>Tables load faster than with a naive loop, and lookups allocate nothing.</summary>
static class TableBenchmarks
{
    const int Rows = 100_000;

    [Benchmark("tables")]
    static void Tables(Bench bench)
    {
        byte[] bytes = Items();
        double plain = double.MaxValue, table = double.MaxValue;
        for (int round = 0; round < 6; round++)
        {
            plain = Math.Min(plain, Bench.Time(3, () => PlainLoop(bytes)));
            table = Math.Min(table, Bench.Time(3, () => Load(bytes)));
        }
        bench.Count($"{Rows} rows of ItemDef, against a plain reading loop", table, plain, "ms");
        bench.Count("rows that only one of them found", Math.Abs(PlainLoop(bytes).Count - Load(bytes)), 0);

        Configure.LoadConfigure();
        SynthesisDefManager.Player = new Chest();
        bench.Count("a look-up", Allocated(() => ItemDefManager.GetDataByID(77)), 0, "bytes");
        bench.Count("a text by id", Allocated(() => LanguageManager.instance.GetValueById(70001)), 0, "bytes");
        bench.Count("a repeated material check", Allocated(() => SynthesisDefManager.IsMatEnough("1,500;77,3,1", notify: false)), 0, "bytes");
    }

    /// <summary>Bytes allocated by a thousand calls, after a thousand warm-up calls.</summary>
    static long Allocated(Action work)
    {
        Thousand();
        return Bench.Allocated(Thousand);

        void Thousand()
        {
            for (int time = 0; time < 1000; time++)
                work();
        }
    }

    static int Load(byte[] bytes)
    {
        ItemDefManager.Load();
        ItemDefManager.Load(Table<ItemDef>.Read(bytes));
        return ItemDefManager.data.Count;
    }

    static List<ItemDef> PlainLoop(byte[] bytes)
    {
        var rows = new List<ItemDef>();
        using var reader = new BinaryReader(new MemoryStream(bytes));
        while (reader.BaseStream.Position != reader.BaseStream.Length)
            rows.Add(new()
            {
                m_id = reader.ReadInt32(),
                m_type = reader.ReadInt32(),
                m_detailtype = reader.ReadInt32(),
                m_ifuse = reader.ReadInt32(),
                m_name = reader.ReadString(),
                m_bagicon = reader.ReadString(),
                m_dropicon = reader.ReadString(),
                m_equipMesh = reader.ReadString(),
                m_description = reader.ReadString(),
                m_bind = reader.ReadInt32(),
                m_overlaycnt = reader.ReadInt32(),
                m_buytype = reader.ReadInt32(),
                m_buyprice = reader.ReadInt32(),
                m_selltype = reader.ReadInt32(),
                m_sellprice = reader.ReadInt32(),
                m_time = reader.ReadInt32(),
                m_uselevel = reader.ReadInt32(),
                m_usecareer = reader.ReadInt32(),
                m_sex = reader.ReadInt32(),
                m_usetype = reader.ReadInt32(),
                m_param1 = reader.ReadInt32(),
                m_param2 = reader.ReadInt32(),
                m_param3 = reader.ReadInt32(),
                m_param4 = reader.ReadInt32(),
                m_param5 = reader.ReadInt32(),
                m_quality = reader.ReadInt32(),
                m_islog = reader.ReadInt32(),
                m_cansale = reader.ReadInt32(),
                m_equipment = reader.ReadInt32(),
                m_decompose = reader.ReadString(),
                m_canquickuse = reader.ReadInt32(),
                m_drink_medicine = reader.ReadInt32(),
                m_canShow = reader.ReadInt32(),
                m_put_in_bag = reader.ReadInt32(),
                m_inlay_level = reader.ReadInt32(),
                m_equip_level = reader.ReadInt32(),
                m_drop_effect = reader.ReadInt32(),
            });
        return rows;
    }

    /// <summary>Made-up rows with texts such as items have.</summary>
    static byte[] Items()
    {
        var stream = new MemoryStream();
        using var writer = new BinaryWriter(stream);
        var columns = GameTables.Schema.Single(table => table.Record == nameof(ItemDef)).Columns;
        for (int key = 1; key <= Rows; key++)
            foreach (var column in columns)
                if (column.Type == ColumnType.I32)
                    writer.Write(column == columns[0] ? key : key % 9);
                else
                    writer.Write(column.Name switch
                    {
                        nameof(ItemDef.m_name) => $"铁剑{key}",
                        nameof(ItemDef.m_description) => $"一柄寻常的铁剑，镇上的铁匠人人会打，炉号{key}。",
                        nameof(ItemDef.m_bagicon) or nameof(ItemDef.m_dropicon) => $"sword_{key % 300}",
                        _ => "",
                    });
        return stream.ToArray();
    }

    sealed class Chest : IPlayerFacts
    {
        public long Held(int itemOrCurrency) => 1000;
        public bool HoldsStarred(int item) => false;
        public int Level => 1;
        public int ReinLevel => 0;
        public int VipLevel => 0;
        public int ServiceOpenDays => 1;
    }
}
