using System.Buffers;
using System.Runtime.Serialization;
using System.Text;

namespace Movra.Game;

/// <summary>
/// Reads JSON as the game's servers write it: commas are optional. An array that starts with a string becomes a list of
/// strings, and an array of numbers becomes a list of integers or floats.
/// </summary>
/// <param name="isReceived">Whether the text comes from a server. If so, an unreadable number is read as 0, and a null
/// in a list of strings as "". Otherwise, either makes the whole text invalid.</param>
internal ref struct JsonTextReader(ReadOnlySpan<char> text, bool isReceived = false)
{
    // The maximum nesting: more than any real data needs, but safe for the small stack of a worker thread.
    private const int MaxNesting = 500;

    // The maximum nesting inside a list of strings. Lists and objects in it become strings too, and each level doubles
    // the escape characters of the levels inside it.
    private const int MaxStringListDepth = 4;

    /// <summary>
    /// Integers with up to this many digits are exact as doubles. <see cref="LongParser"/> parses longer ones.
    /// </summary>
    private const int MaxExactDigits = 15;

    private readonly ReadOnlySpan<char> _text = text;
    private int _index;
    private int _depth;
    private int _stringListDepth;
    private StringBuilder? _unescaped;

    // The members of all objects that are currently being read, those of the outermost object first.
    private MemberTable.Member[] _members = [];
    private int _memberCount;

    /// <summary>Returns the rented buffer to its pool.</summary>
    public void Dispose()
    {
        if (_members.Length > 0)
            ArrayPool<MemberTable.Member>.Shared.Return(_members, clearArray: true);
        _members = [];
    }

    public object? ParseValue()
    {
        switch (PeekNextToken())
        {
            case '"':
                return ParseString();
            case '-' or (>= '0' and <= '9'):
                return ParseNumber();
            case '{':
                return ParseObject();
            case '[':
                return ParseList();
            case 't' when TryReadLiteral("true"):
                return BoxedValues.True;
            case 'f' when TryReadLiteral("false"):
                return BoxedValues.False;
            case 'n' when TryReadLiteral("null"):
                return null;
            default:
                throw CreateSyntaxError();
        }
    }

    private JsonTree ParseObject()
    {
        EnterNested();
        var firstMember = _memberCount;
        while (true)
        {
            switch (PeekNextToken())
            {
                case ',':
                    _index++;
                    continue;
                case '"':
                    ParseMember();
                    continue;
                case '}':
                    LeaveNested();
                    var members = _members.AsSpan(firstMember, _memberCount - firstMember);
                    var tree = isReceived ? JsonTree.CreateReceived(members) : new JsonTree(members);
                    _memberCount = firstMember;
                    return tree;
                default:
                    throw CreateSyntaxError();
            }
        }
    }

    private void ParseMember()
    {
        var (key, hash) = ParseKey();
        if (PeekNextToken() != ':')
            throw CreateSyntaxError();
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

    private object ParseList()
    {
        EnterNested();
        var start = _index;
        object? list = null;
        var firstCharacter = PeekNextToken();
        if (firstCharacter == '"')
            list = ParseStringList();
        else if (IsNumberStart(firstCharacter))
            list = ParseNumberList();
        if (list is null)
        {
            _index = start;
            list = ParseMixedList();
        }
        LeaveNested();
        return list;
    }

    private JsonArray ParseMixedList()
    {
        var list = new JsonArray();
        while (MoveToNextElement())
            list.Add(ParseValue());
        return list;
    }

    private List<string> ParseStringList()
    {
        var list = new List<string>();
        while (MoveToNextElement())
        {
            var isNested = PeekNextToken() is '[' or '{';
            if (isNested && ++_stringListDepth > MaxStringListDepth)
                throw CreateSyntaxError();
            list.Add(JsonTree.ToText(ParseValue() ?? (isReceived ? "" : throw CreateSyntaxError())));
            if (isNested)
                _stringListDepth--;
        }
        return list;
    }

    /// <summary>
    /// Reads a list of integers, or of floats if an element has a fraction. Returns null if an element isn't a number.
    /// </summary>
    private object? ParseNumberList()
    {
        var integers = new List<int>();
        List<float>? floats = null;
        while (MoveToNextElement())
        {
            if (!IsNumberStart(PeekNextToken()))
                return null;
            if (TryReadInteger(out var integer))
            {
                if (floats is null)
                    integers.Add(unchecked((int)integer));
                else
                    floats.Add(unchecked((int)integer));
                continue;
            }
            if (!DoubleParser.TryParse(ReadNumberText(), out var fraction))
                return null;
            floats ??= integers.ConvertAll(i => (float)i);
            floats.Add((float)fraction);
        }
        return floats is null ? integers : floats;
    }

    /// <summary>Skips commas. Returns false at the end of the list.</summary>
    private bool MoveToNextElement()
    {
        while (PeekNextToken() == ',')
            _index++;
        return PeekNextToken() != ']';
    }

    private object ParseNumber()
    {
        if (TryReadInteger(out var integer))
            return BoxedValues.Box(integer);
        return DoubleParser.TryParse(ReadNumberText(), out var fraction)
            ? fraction
            : isReceived ? BoxedValues.Box(0) : throw CreateSyntaxError();
    }

    /// <summary>
    /// Reads an integer. If the next number has a fraction or an exponent, returns false and reads nothing.
    /// </summary>
    private bool TryReadInteger(out long integer)
    {
        integer = 0;
        var index = _index;
        var isNegative = index < _text.Length && _text[index] == '-';
        if (isNegative)
            index++;
        var firstDigit = index;
        while (index < _text.Length && char.IsAsciiDigit(_text[index]))
            integer = integer * 10 + (_text[index++] - '0');
        if (index == _index || (index < _text.Length && _text[index] is '.' or 'e' or 'E' or '+' or '-'))
            return false;
        if (index - firstDigit > MaxExactDigits && !LongParser.TryParse(_text[_index..index], out integer))
            return false;
        if (isNegative && index - firstDigit <= MaxExactDigits)
            integer = -integer;
        _index = index;
        return true;
    }

    private static bool IsNumberStart(char c) => c == '-' || char.IsAsciiDigit(c);

    private ReadOnlySpan<char> ReadNumberText()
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
        var plain = ReadUnescapedText();
        if (_text[_index] == '"')
        {
            _index++;
            return KeyCache.Get(plain);
        }
        _index = start - 1;
        var key = ParseString();
        return (key, MemberTable.ComputeHash(key));
    }

    private string ParseString()
    {
        _index++;
        var plain = ReadUnescapedText();
        if (_text[_index++] == '"')
            return plain.ToString();

        _unescaped ??= new StringBuilder();
        _unescaped.Clear().Append(plain);
        ParseEscape(_unescaped);
        while (true)
        {
            _unescaped.Append(ReadUnescapedText());
            if (_text[_index++] == '"')
                return _unescaped.ToString();
            ParseEscape(_unescaped);
        }
    }

    /// <summary>Reads the characters before the next quotation mark or backslash.</summary>
    private ReadOnlySpan<char> ReadUnescapedText()
    {
        var plain = _text[_index..];
        var length = plain.IndexOfAny('"', '\\');
        if (length < 0)
            throw CreateSyntaxError();
        _index += length;
        return plain[..length];
    }

    private void ParseEscape(StringBuilder target)
    {
        if (_index >= _text.Length)
            throw CreateSyntaxError();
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
        var unit = ReadCodeUnit();
        target.Append(unit);
        if (!char.IsSurrogate(unit))
            return;
        if (char.IsLowSurrogate(unit) || !_text[_index..].StartsWith("\\u"))
            throw CreateSyntaxError();
        _index += 2;
        var low = ReadCodeUnit();
        if (!char.IsLowSurrogate(low))
            throw CreateSyntaxError();
        target.Append(low);
    }

    private char ReadCodeUnit()
    {
        if (_text.Length - _index < 4
            || !ushort.TryParse(_text.Slice(_index, 4), NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture,
                out var unit))
            throw CreateSyntaxError();
        _index += 4;
        return (char)unit;
    }

    private bool TryReadLiteral(string word)
    {
        if (!_text[_index..].StartsWith(word))
            return false;
        _index += word.Length;
        return true;
    }

    /// <summary>
    /// Returns the first character of the next token without reading it, or '\0' at the end of the text.
    /// </summary>
    private char PeekNextToken()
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

    private void EnterNested()
    {
        if (++_depth > MaxNesting)
            throw CreateSyntaxError();
        _index++;
    }

    private void LeaveNested()
    {
        _depth--;
        _index++;
    }

    // The message contains the position but never the text, because errors are logged and replies may contain tokens.
    private readonly SerializationException CreateSyntaxError() =>
        new($"Invalid JSON string (character {_index} of {_text.Length})");
}
