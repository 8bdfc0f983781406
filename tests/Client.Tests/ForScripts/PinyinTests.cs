using System.Text;

namespace Willowgate.Tests.ForScripts;

public class PinyinTests
{
    [Fact]
    public void The_syllables_ascend_and_agree_with_the_initials_of_all_common_characters()
    {
        int[] starts = Han2Pinyin2.pyValue;
        Assert.Equal(396, starts.Length);
        Assert.Equal(starts.Distinct().Order(), starts);
        Assert.Equal("45217A 45253Ba 45761Ca 45762Cai 49855Lv 50906Qi 51387Ran 54481Za 55282Zuo",
            string.Join(' ', ((int[])[0, 5, 21, 22, 176, 241, 255, 360, 395]).Select(row => $"{starts[row] + 65536}{Han2Pinyin2.pyName[row]}")));

        var encoding = CodePagesEncodingProvider.Instance.GetEncoding(936)!;
        foreach (string character in Enumerable.Range(0, 3755).Select(i => encoding.GetString([(byte)(0xB0 + i / 94), (byte)(0xA1 + i % 94)])))
            Assert.Equal(Han2Pinyin2.GetCharSpellCode(character), Han2Pinyin2.Convert(character)[..1]);
    }

    [Theory]
    [InlineData("深圳a1，", "ShenZhena1，", "S")]
    [InlineData("a女", "aNv", "A")]
    [InlineData("亍", "亍", "?")]
    [InlineData("盄", "盄", "?")]
    [InlineData("😀", "😀", "?")]
    [InlineData("", "", "")]
    public void Only_characters_with_a_known_reading_are_converted(string text, string pinyin, string initial) =>
        Assert.Equal((pinyin, initial), (Han2Pinyin2.Convert(text), Han2Pinyin2.GetCharSpellCode(text)));
}
