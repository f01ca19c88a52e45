using System.Buffers;
using System.Runtime.Serialization;
using System.Text;

namespace Movra.Game;

/// <summary>
/// Reads JSON as the game's servers write it: commas are optional, and the first element of an array decides what list it
/// becomes.
/// </summary>
internal ref struct JsonTextReader(ReadOnlySpan<char> text)
{
    private const int TOKEN_NONE = 0;
    private const int TOKEN_CURLY_OPEN = 1;
    private const int TOKEN_CURLY_CLOSE = 2;
    private const int TOKEN_SQUARED_OPEN = 3;
    private const int TOKEN_SQUARED_CLOSE = 4;
    private const int TOKEN_COLON = 5;
    private const int TOKEN_COMMA = 6;
    private const int TOKEN_STRING = 7;
    private const int TOKEN_NUMBER = 8;
    private const int TOKEN_TRUE = 9;
    private const int TOKEN_FALSE = 10;
    private const int TOKEN_NULL = 11;

    // Deeper than any real text, and shallow enough for a worker thread's stack.
    private const int MaxDepth = 500;

    private static readonly SearchValues<char> s_endOfPlainText = SearchValues.Create("\"\\");

    private readonly ReadOnlySpan<char> _text = text;
    private int _index;
    private int _depth;
    private StringBuilder? _unescaped;

    public object? ParseValue()
    {
        switch (LookAhead())
        {
            case TOKEN_STRING:
                return ParseString();
            case TOKEN_NUMBER:
                return ParseNumber();
            case TOKEN_CURLY_OPEN:
                return ParseObject();
            case TOKEN_SQUARED_OPEN:
                return ParseArrayEx();
            case TOKEN_TRUE:
                _index += 4;
                return true;
            case TOKEN_FALSE:
                _index += 5;
                return false;
            case TOKEN_NULL:
                _index += 4;
                return null;
            default:
                throw Malformed();
        }
    }

    private JsonTree ParseObject()
    {
        Enter();
        var tree = new JsonTree();
        while (true)
        {
            switch (LookAhead())
            {
                case TOKEN_COMMA:
                    _index++;
                    continue;
                case TOKEN_CURLY_CLOSE:
                    Leave();
                    return tree;
                case TOKEN_NONE:
                    throw Malformed();
            }
            var key = ParseString(isName: true);
            if (LookAhead() != TOKEN_COLON)
                throw Malformed();
            _index++;
            tree[key] = ParseValue();
        }
    }

    private object ParseArrayEx()
    {
        Enter();
        var start = _index;
        object? list;
        switch (LookAhead())
        {
            case TOKEN_STRING:
                list = ParseArrayString();
                break;
            case TOKEN_NUMBER:
                list = ParseArrayNumber();
                if (list is not null)
                    break;
                _index = start;
                goto default;
            default:
                list = ParseArray();
                break;
        }
        Leave();
        return list;
    }

    private JsonArray ParseArray()
    {
        var list = new JsonArray();
        while (NextElement())
            list.Add(ParseValue());
        return list;
    }

    private List<string> ParseArrayString()
    {
        var list = new List<string>();
        while (NextElement())
            list.Add(JsonTree.TextOf(ParseValue() ?? throw Malformed()));
        return list;
    }

    /// <summary>A list of integers, or of floats once one of them has a fraction; null when there is anything but numbers.</summary>
    private object? ParseArrayNumber()
    {
        var integers = new List<int>();
        List<float>? floats = null;
        while (NextElement())
        {
            var number = TakeNumber();
            if (IsFraction(number))
            {
                if (!DoubleParser.TryParse(number, out var fraction))
                    return null;
                floats ??= integers.ConvertAll(i => (float)i);
                floats.Add((float)fraction);
            }
            else
            {
                if (!LongParser.TryParse(number, out var integer))
                    return null;
                if (floats is null)
                    integers.Add(unchecked((int)integer));
                else
                    floats.Add(unchecked((int)integer));
            }
        }
        return floats is null ? integers : floats;
    }

    /// <summary>Skips commas; false at the end of the list.</summary>
    private bool NextElement()
    {
        while (true)
        {
            switch (LookAhead())
            {
                case TOKEN_COMMA:
                    _index++;
                    continue;
                case TOKEN_SQUARED_CLOSE:
                    return false;
                case TOKEN_NONE:
                    throw Malformed();
                default:
                    return true;
            }
        }
    }

    private object ParseNumber()
    {
        var number = TakeNumber();
        if (IsFraction(number))
            return DoubleParser.TryParse(number, out var fraction) ? fraction : throw Malformed();
        return LongParser.TryParse(number, out var integer) ? integer : throw Malformed();
    }

    private ReadOnlySpan<char> TakeNumber()
    {
        var start = _index;
        while (_index < _text.Length && _text[_index] is >= '0' and <= '9' or '+' or '-' or '.' or 'e' or 'E')
            _index++;
        return _text[start.._index];
    }

    private static bool IsFraction(ReadOnlySpan<char> number) => number.IndexOfAny('.', 'e', 'E') >= 0;

    private string ParseString(bool isName = false)
    {
        EatWhitespace();
        _index++;
        var plain = TakePlainText();
        if (_text[_index++] == '"')
            return isName ? KnownNames.Get(plain) : plain.ToString();

        _unescaped ??= new StringBuilder();
        _unescaped.Clear().Append(plain);
        ParseEscape(_unescaped);
        while (true)
        {
            _unescaped.Append(TakePlainText());
            if (_text[_index++] == '"')
                return _unescaped.ToString();
            ParseEscape(_unescaped);
        }
    }

    /// <summary>The characters before the next quotation mark or backslash.</summary>
    private ReadOnlySpan<char> TakePlainText()
    {
        if (_index > _text.Length)
            throw Malformed();
        var plain = _text[_index..];
        var length = plain.IndexOfAny(s_endOfPlainText);
        if (length < 0)
            throw Malformed();
        _index += length;
        return plain[..length];
    }

    private void ParseEscape(StringBuilder target)
    {
        if (_index >= _text.Length)
            throw Malformed();
        switch (_text[_index++])
        {
            case '"': target.Append('"'); break;
            case '\\': target.Append('\\'); break;
            case '/': target.Append('/'); break;
            case 'b': target.Append('\b'); break;
            case 'f': target.Append('\f'); break;
            case 'n': target.Append('\n'); break;
            case 'r': target.Append('\r'); break;
            case 't': target.Append('\t'); break;
            case 'u': ParseCodeUnits(target); break;
        }
    }

    private void ParseCodeUnits(StringBuilder target)
    {
        var unit = TakeCodeUnit();
        target.Append(unit);
        if (!char.IsSurrogate(unit))
            return;
        if (char.IsLowSurrogate(unit) || !_text[_index..].StartsWith("\\u"))
            throw Malformed();
        _index += 2;
        var low = TakeCodeUnit();
        if (!char.IsLowSurrogate(low))
            throw Malformed();
        target.Append(low);
    }

    private char TakeCodeUnit()
    {
        if (_text.Length - _index < 4
            || !ushort.TryParse(_text.Slice(_index, 4), NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out var unit))
            throw Malformed();
        _index += 4;
        return (char)unit;
    }

    /// <summary>The next token, without taking it.</summary>
    private int LookAhead()
    {
        EatWhitespace();
        if (_index >= _text.Length)
            return TOKEN_NONE;
        switch (_text[_index])
        {
            case '{': return TOKEN_CURLY_OPEN;
            case '}': return TOKEN_CURLY_CLOSE;
            case '[': return TOKEN_SQUARED_OPEN;
            case ']': return TOKEN_SQUARED_CLOSE;
            case ':': return TOKEN_COLON;
            case ',': return TOKEN_COMMA;
            case '"': return TOKEN_STRING;
            case '-' or >= '0' and <= '9': return TOKEN_NUMBER;
        }
        var rest = _text[_index..];
        return rest.StartsWith("false") ? TOKEN_FALSE
            : rest.StartsWith("true") ? TOKEN_TRUE
            : rest.StartsWith("null") ? TOKEN_NULL
            : TOKEN_NONE;
    }

    private void EatWhitespace()
    {
        while (_index < _text.Length && _text[_index] is ' ' or '\t' or '\n' or '\r' or '\b' or '\f')
            _index++;
    }

    private void Enter()
    {
        if (++_depth > MaxDepth)
            throw Malformed();
        _index++;
    }

    private void Leave()
    {
        _depth--;
        _index++;
    }

    // Names the place, never the text: replies hold tokens, and errors are logged.
    private readonly SerializationException Malformed() => new($"Invalid JSON string (character {_index} of {_text.Length})");
}
