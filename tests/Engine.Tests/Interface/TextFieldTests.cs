namespace Engine.Tests.Interface;

/// <summary>Latin glyphs are 10 units wide, Chinese ones 20.</summary>
public sealed class TextFieldTests : Stage
{
    readonly TextField _field;
    readonly Label _label;
    readonly List<string> _changes = [];

    public TextFieldTests()
    {
        Platform.Glyphs = new PlainGlyphs();
        (_field, _label) = Make("field", 0);
        _field.Changed.Add((_, value) => _changes.Add(value));
    }

    static readonly Vector4 s_white = Vector4.One;

    (TextField, Label) Make(string name, float y)
    {
        var box = Tile(name, Root, 0, y, 220, 30);
        var label = new SceneObject("text", box) { Position = new(-100, 0, 0) }.Add<Label>();
        label.Pivot = Pivot.Left;
        label.Fit = Fit.Cut;
        label.Width = 200;
        label.Height = 20;
        label.Size = 20;
        var field = box.Add<TextField>();
        field.Label = label;
        return (field, label);
    }

    static void Keys(params Key[] keys)
    {
        foreach (var key in keys)
        {
            Fake.Key(key);
            App.Step();
        }
    }

    static void With(Key held, params Key[] keys)
    {
        Fake.Hold(held, true);
        App.Step();
        Keys(keys);
        Fake.Hold(held, false);
        App.Step();
    }

    static void Type(string text)
    {
        Fake.Type(text);
        App.Step();
    }

    [Fact]
    public void Typed_text_goes_to_the_clicked_field()
    {
        Type("lost");
        Click(_field.Owner);
        Type("你好");
        Type("a");
        Assert.True(Input.Typing);
        Press(500, 300);
        Release();
        Type("lost");
        Assert.Equal("你好a", _field.Value);
        Assert.Equal("你好a", _label.Text);
        Assert.Equal(["你好", "你好a"], _changes);
        Assert.False(_field.Focused || Input.Typing);
    }

    [Fact]
    public void Arrows_delete_word_jumps_and_clipboard_follow_the_usual_conventions()
    {
        _field.Focused = true;
        Type("one two three");
        With(Key.LeftControl, Key.Left, Key.Backspace);
        Assert.Equal("one three", _field.Value);
        Keys(Key.Home, Key.Delete, Key.Right);
        With(Key.LeftShift, Key.End);
        With(Key.LeftControl, Key.X);
        Assert.Equal(("n", "e three"), (_field.Value, Platform.Window.Clipboard));
        With(Key.LeftControl, Key.V, Key.V, Key.A);
        Type("x");
        Assert.Equal("x", _field.Value);
    }

    [Fact]
    public void A_shortcut_pressed_and_released_within_one_slow_frame_works()
    {
        _field.Focused = true;
        Platform.Window.Clipboard = "pasted";
        foreach (bool down in (bool[])[true, false])
        {
            Fake.Hold(Key.LeftControl, down);
            Fake.Hold(Key.V, down);
        }
        App.Step();
        Keys(Key.Backspace);
        Assert.Equal("paste", _field.Value);
    }

    [Theory]
    [InlineData(5, "abcdef", "abcde")]
    [InlineData(5, "中文四个字多", "中文四个字")]
    [InlineData(4, "abc𠮷", "abc")]        // takes two units, which stay together
    [InlineData(5, "abc𠮷", "abc𠮷")]
    [InlineData(0, "a\r\nb\tc\n", "a bc")]
    public void Typed_text_is_cut_at_the_limit(int limit, string pasted, string value)
    {
        _field.Limit = limit;
        _field.Focused = true;
        Platform.Window.Clipboard = pasted;
        With(Key.LeftControl, Key.V);
        Assert.Equal(value, _field.Value);
        _field.Value = "longer than the limit";
        Assert.Equal("longer than the limit", _field.Value);
    }

    [Fact]
    public void The_caret_steps_over_whole_characters()
    {
        _field.Focused = true;
        Type("a𠮷é");
        Keys(Key.Left, Key.Left);
        Type("|");
        Assert.Equal("a|𠮷é", _field.Value);
        Keys(Key.Delete, Key.Backspace, Key.Backspace);
        Assert.Equal("é", _field.Value);
    }

    [Fact]
    public void The_pointer_sets_the_caret_and_selects()
    {
        _field.Value = "0123456789";
        Press(-78, 0);                     // nearest to the gap after "01"
        Move(-40, 0);
        Release();
        Type("-");
        Assert.Equal("01-6789", _field.Value);
        Press(-95, 0);
        Release();
        Press(-95, 0);
        Release();
        Type("word");
        Assert.Equal("word", _field.Value);
    }

    [Fact]
    public void A_long_line_shows_the_part_with_the_caret()
    {
        _field.Focused = true;
        Type("abcdefghijklmnopqrstuvwxyz");
        Assert.Equal("ghijklmnopqrstuvwxyz", _label.Text);
        Keys(Key.Home);
        Assert.Equal("abcdefghijklmnopqrst", _label.Text);
        Press(99, 0);
        Release();
        Type("|");
        Assert.Equal("abcdefghijklmnopqrst|uvwxyz", _field.Value);
    }

    [Fact]
    public void Several_lines_scroll_and_enter_begins_a_new_one()
    {
        (_label.Height, _field.Lines) = (40, 2);
        _field.Focused = true;
        Type("first");
        Keys(Key.Enter);
        Type("second");
        Keys(Key.Enter);
        Type("third");
        Assert.Equal("second\nthird", _label.Text);
        Keys(Key.Up, Key.Up, Key.Home);
        Type(">");
        Assert.Equal(">first\nsecond\nthird", _field.Value);
        Assert.Equal(">first\nsecond", _label.Text);
    }

    [Fact]
    public void Enter_submits_tab_moves_the_focus_and_escape_leaves()
    {
        string submitted = "";
        _field.Submitted.Add((_, value) => submitted = value);
        _field.Focused = true;
        Type("na");
        // There is no other field.
        Keys(Key.Tab);
        Type("me");
        var (next, _) = Make("next", -100);
        Keys(Key.Enter);
        Assert.Equal("name", submitted);
        Keys(Key.Tab);
        Assert.True(next.Focused);
        Keys(Key.Tab);
        Assert.True(_field.Focused);
        Assert.False(Input.Held(Key.Tab) || Input.WentDown(Key.Tab));
        Fake.Key(Key.Tab);
        Type("at once");
        Assert.Equal("at once", next.Value);
        Keys(Key.Escape);
        Assert.False(next.Focused);
        next.Focused = true;
        next.Owner.Active = false;
        Assert.False(next.Focused);
    }

    [Fact]
    public void A_password_is_neither_shown_nor_copied()
    {
        _field.Masked = true;
        _field.Focused = true;
        Type("secret");
        With(Key.LeftControl, Key.A, Key.C);
        Assert.Equal("●●●●●●", _label.Text);
        Assert.Equal("", Platform.Window.Clipboard);
    }

    [Fact]
    public void An_empty_field_shows_its_hint_and_a_copy_of_it_has_the_right_colours()
    {
        _field.Hint = "your name";
        _field.SetQuietly("");
        Assert.Equal(("your name", 0.5f), (_label.Text, _label.Alpha));
        var copy = _field.Owner.Clone(Root).Get<TextField>()!;
        copy.Value = "x";
        Assert.Equal(("x", s_white), (copy.Label!.Text, copy.Label.Color));
        Assert.Empty(_changes);
    }

    [Fact]
    public void A_handler_may_correct_what_was_typed()
    {
        _field.Changed.Set((_, value) => _field.Value = value.Replace(" ", "", StringComparison.Ordinal));
        _field.Focused = true;
        Type("a b");
        Assert.Equal(("ab", "ab"), (_field.Value, _label.Text));
    }

    /// <summary>The handlers of most fields write the text back at each edit, changed or not.</summary>
    [Theory]
    [InlineData("sun", "my", "mysun")]
    [InlineData("sun", "m y", "mysun")]
    [InlineData("x12", "A", "ax12")]
    [InlineData("123456", "ab", "ab1234")]
    public void The_caret_stays_where_one_corrects_while_a_handler_writes_the_text_back(string before, string typed, string value)
    {
        _field.Changed.Add((_, text) =>
        {
            text = text.Replace(" ", "", StringComparison.Ordinal).ToLowerInvariant();
            _field.SetQuietly(text[..Math.Min(text.Length, 6)]);
        });
        _field.Value = before;
        _field.Focused = true;
        Keys(Key.Home);
        foreach (char letter in typed)
            Type($"{letter}");
        Assert.Equal(value, _field.Value);
        Keys(Key.Backspace);
        Assert.Equal(value.Remove(typed.Replace(" ", "", StringComparison.Ordinal).Length - 1, 1), _field.Value);
    }

    [Fact]
    public void A_number_is_selected_by_the_click_that_gives_the_focus_and_the_next_click_sets_the_caret()
    {
        _field.Numeric = true;
        _field.Value = "1234";
        Press(-78, 0);
        Release();
        Type("a");
        Assert.Equal(("1234", 1), (_field.Value, _changes.Count));
        Type("2x5");
        Assert.Equal("25", _field.Value);
        Steps(1);
        Press(-91, 0);
        Release();
        Type("0");
        Assert.Equal("205", _field.Value);
        // By a double click, and by a drag over its first two digits.
        Press(500, 300);
        Release();
        foreach (var _ in (int[])[1, 2])
        {
            Press(-91, 0);
            Release();
        }
        Type("6789");
        Assert.Equal("6789", _field.Value);
        Press(500, 300);
        Release();
        Press(-80, 0);
        Move(-120, 0);
        Release();
        Type("5");
        Assert.Equal("589", _field.Value);
    }

    [Fact]
    public void A_field_with_autofocus_is_ready_for_a_new_text_whenever_it_appears()
    {
        _field.Autofocus = true;
        foreach (string text in (string[])["first", "second"])
        {
            _field.Owner.Active = false;
            Type("lost");
            _field.Owner.Active = true;
            Type(text);
            Assert.Equal(text, _field.Value);
        }
    }

    [Fact]
    public void Keypad_keys_that_write_nothing_block_no_other_key()
    {
        int submitted = 0;
        _field.Submitted.Add(() => submitted++);
        _field.Focused = true;
        Type("abc");
        Keys(Key.Pad4, Key.Pad4, Key.Backspace, Key.Backspace, Key.Enter);
        Assert.Equal(("a", 1), (_field.Value, submitted));
    }

    [Fact]
    public void Keys_that_an_input_method_uses_do_nothing_else()
    {
        int submitted = 0;
        _field.Submitted.Add(() => submitted++);
        _field.Focused = true;
        Type("你");
        Keys(Key.H, Key.A, Key.O, Key.Backspace, Key.Left);      // the input method is still composing
        Assert.Equal("你", _field.Value);
        Fake.Key(Key.Enter);
        Type("好");
        Assert.Equal(("你好", 0), (_field.Value, submitted));
        Keys(Key.H, Key.Escape, Key.Backspace, Key.Enter);
        Assert.Equal(("你", 1), (_field.Value, submitted));
    }

    [Fact]
    public void Keys_and_characters_of_a_long_frame_keep_their_order()
    {
        string submitted = "";
        _field.Submitted.Add((_, value) => submitted = value);
        _field.Focused = true;
        Fake.Key(Key.H);
        Fake.Key(Key.O);
        Fake.Key(Key.Backspace);
        Fake.Key(Key.I);
        Fake.Key(Key.Enter);
        Type("hoi");
        Assert.Equal("hi", submitted);
    }
}
