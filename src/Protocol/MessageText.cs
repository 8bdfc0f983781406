using System.Collections;
using System.Globalization;
using System.Text;

namespace Willowgate.Protocol;

/// <summary>The text of a message for the log: `name { field: value, … }`. What is not set is left out.</summary>
public sealed class MessageText(string name)
{
    readonly StringBuilder _text = new(name);
    bool _any;

    public MessageText Add(string field, object? value)
    {
        if (value is null or "" or ICollection { Count: 0 })
            return this;
        Start(field);
        Append(value);
        return this;
    }

    /// <summary>A field whose value must stay out of the log.</summary>
    public MessageText Secret(string field)
    {
        Start(field);
        _text.Append("***");
        return this;
    }

    public override string ToString() => _text.Append(_any ? " }" : "").ToString();

    void Start(string field)
    {
        _text.Append(_any ? ", " : " { ").Append(field).Append(": ");
        _any = true;
    }

    void Append(object value)
    {
        if (value is string text)
        {
            _text.Append('"').Append(text).Append('"');
        }
        else if (value is IEnumerable list)
        {
            var before = "[";
            foreach (var one in list)
            {
                _text.Append(before);
                Append(one);
                before = ", ";
            }
            _text.Append(']');
        }
        else
        {
            _text.Append(CultureInfo.InvariantCulture, $"{value}");
        }
    }
}
