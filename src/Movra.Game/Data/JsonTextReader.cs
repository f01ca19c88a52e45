using System.Buffers;
using System.Runtime.Serialization;
using System.Text;

namespace Movra.Game;

/// <summary>
/// Reads JSON as the game's servers write it: commas are optional, and the first element of an array decides which type
/// of list the array becomes.
/// </summary>
/// <param name="isReceived">Whether the text comes from a server. A number that can't be read then becomes 0, and a
/// null in a list of strings an empty string, instead of making the whole text invalid.</param>
internal ref struct JsonTextReader(ReadOnlySpan<char> text, bool isReceived = false)
{
    // Deeper than any real text, but shallow enough for the stack of a worker thread.
    private const int MaxDepth = 500;

    // In a list of strings, nested lists and objects become strings as well. Every such level doubles the escape
    // characters of the levels inside it.
    private const int MaxTextDepth = 4;

    /// <summary>Integers with up to this many digits are exact as doubles.</summary>
    private const int ExactDigits = 15;

    private readonly ReadOnlySpan<char> _text = text;
    private int _index;
    private int _depth;
    private int _textDepth;
    private StringBuilder? _unescaped;

    // The members of all objects that are currently being read, those of the outermost object first.
    private MemberTable.Member[] _members = [];
    private int _memberCount;

    /// <summary>Returns the rented buffer.</summary>
    public void Dispose()
    {
        if (_members.Length > 0)
            ArrayPool<MemberTable.Member>.Shared.Return(_members, clearArray: true);
        _members = [];
    }

    public object? ParseValue()
    {
        switch (LookAhead())
        {
            case '"':
                return ParseString();
            case '-' or (>= '0' and <= '9'):
                return ParseNumber();
            case '{':
                return ParseObject();
            case '[':
                return ParseArrayEx();
            case 't' when TakeWord("true"):
                return BoxedValues.True;
            case 'f' when TakeWord("false"):
                return BoxedValues.False;
            case 'n' when TakeWord("null"):
                return null;
            default:
                throw Malformed();
        }
    }

    private JsonTree ParseObject()
    {
        Enter();
        var first = _memberCount;
        while (true)
        {
            switch (LookAhead())
            {
                case ',':
                    _index++;
                    continue;
                case '"':
                    ParseMember();
                    continue;
                case '}':
                    Leave();
                    var members = _members.AsSpan(first, _memberCount - first);
                    var tree = isReceived ? JsonTree.CreateReceived(members) : new JsonTree(members);
                    _memberCount = first;
                    return tree;
                default:
                    throw Malformed();
            }
        }
    }

    private void ParseMember()
    {
        var (key, hash) = ParseKey();
        if (LookAhead() != ':')
            throw Malformed();
        _index++;
        var value = ParseValue();
        if (_memberCount == _members.Length)
            GrowMembers();
        _members[_memberCount++] = new MemberTable.Member { Key = key, Hash = hash, Value = value };
    }

    private void GrowMembers()
    {
        var larger = ArrayPool<MemberTable.Member>.Shared.Rent(Math.Max(64, _memberCount * 2));
        _members.CopyTo(larger, 0);
        Dispose();
        _members = larger;
    }

    private object ParseArrayEx()
    {
        Enter();
        var start = _index;
        object? list = null;
        var first = LookAhead();
        if (first == '"')
            list = ParseArrayString();
        else if (IsNumberStart(first))
            list = ParseArrayNumber();
        if (list is null)
        {
            _index = start;
            list = ParseArray();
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
        {
            var isNested = LookAhead() is '[' or '{';
            if (isNested && ++_textDepth > MaxTextDepth)
                throw Malformed();
            list.Add(JsonTree.ToText(ParseValue() ?? (isReceived ? "" : throw Malformed())));
            if (isNested)
                _textDepth--;
        }
        return list;
    }

    /// <summary>
    /// Reads a list of integers, or of floats if an element has a fraction. Returns null if an element isn't a number.
    /// </summary>
    private object? ParseArrayNumber()
    {
        var integers = new List<int>();
        List<float>? floats = null;
        while (NextElement())
        {
            if (!IsNumberStart(LookAhead()))
                return null;
            if (TryTakeInteger(out var integer))
            {
                if (floats is null)
                    integers.Add(unchecked((int)integer));
                else
                    floats.Add(unchecked((int)integer));
                continue;
            }
            if (!DoubleParser.TryParse(TakeNumber(), out var fraction))
                return null;
            floats ??= integers.ConvertAll(i => (float)i);
            floats.Add((float)fraction);
        }
        return floats is null ? integers : floats;
    }

    /// <summary>Skips commas. Returns false at the end of the list.</summary>
    private bool NextElement()
    {
        while (LookAhead() == ',')
            _index++;
        return LookAhead() != ']';
    }

    private object ParseNumber()
    {
        if (TryTakeInteger(out var integer))
            return BoxedValues.Box(integer);
        return DoubleParser.TryParse(TakeNumber(), out var fraction)
            ? fraction
            : isReceived ? BoxedValues.Box(0) : throw Malformed();
    }

    /// <summary>
    /// Reads a number without a fraction. If the text continues with anything else, returns false and reads nothing.
    /// </summary>
    private bool TryTakeInteger(out long integer)
    {
        integer = 0;
        var at = _index;
        var negative = at < _text.Length && _text[at] == '-';
        if (negative)
            at++;
        var digits = at;
        while (at < _text.Length && char.IsAsciiDigit(_text[at]))
            integer = integer * 10 + (_text[at++] - '0');
        if (at == _index || (at < _text.Length && _text[at] is '.' or 'e' or 'E' or '+' or '-'))
            return false;
        if (at - digits > ExactDigits && !LongParser.TryParse(_text[_index..at], out integer))
            return false;
        if (negative && at - digits <= ExactDigits)
            integer = -integer;
        _index = at;
        return true;
    }

    private static bool IsNumberStart(char c) => c == '-' || char.IsAsciiDigit(c);

    private ReadOnlySpan<char> TakeNumber()
    {
        var start = _index;
        while (_index < _text.Length && _text[_index] is (>= '0' and <= '9') or '+' or '-' or '.' or 'e' or 'E')
            _index++;
        return _text[start.._index];
    }

    private (string Key, int Hash) ParseKey()
    {
        _index++;
        var start = _index;
        var plain = TakePlainText();
        if (_text[_index] == '"')
        {
            _index++;
            return KeyCache.Get(plain);
        }
        _index = start - 1;
        var key = ParseString();
        return (key, MemberTable.HashOf(key));
    }

    private string ParseString()
    {
        _index++;
        var plain = TakePlainText();
        if (_text[_index++] == '"')
            return plain.ToString();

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

    /// <summary>Reads the characters before the next quotation mark or backslash.</summary>
    private ReadOnlySpan<char> TakePlainText()
    {
        var plain = _text[_index..];
        var length = plain.IndexOfAny('"', '\\');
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
            || !ushort.TryParse(_text.Slice(_index, 4), NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture,
                out var unit))
            throw Malformed();
        _index += 4;
        return (char)unit;
    }

    private bool TakeWord(string word)
    {
        if (!_text[_index..].StartsWith(word))
            return false;
        _index += word.Length;
        return true;
    }

    /// <summary>
    /// Returns the first character of the next token without reading it, or '\0' at the end of the text.
    /// </summary>
    private char LookAhead()
    {
        while (_index < _text.Length)
        {
            var c = _text[_index];
            if (c is not (' ' or '\t' or '\n' or '\r' or '\b' or '\f'))
                return c;
            _index++;
        }
        return '\0';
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

    // The message contains the position but never the text, because errors are logged and replies may contain tokens.
    private readonly SerializationException Malformed() =>
        new($"Invalid JSON string (character {_index} of {_text.Length})");
}
