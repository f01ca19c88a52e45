using System.Text.Json;
using System.Text.Json.Serialization;

namespace Movra.Engine.Preferences;

/// <summary>
/// Numbers and texts that the player's machine keeps, by key. Changes reach the disk on <see cref="Save"/>, a few
/// seconds later by themselves, and at the end of the program.
/// </summary>
public class PreferenceStore : IDisposable
{
    private const float SecondsToSave = 3;

    private static readonly JsonSerializerOptions s_format = new()
    {
        NumberHandling = JsonNumberHandling.AllowNamedFloatingPointLiterals,
    };

    private readonly Lock _writing = new();
    private readonly Dictionary<string, object> _values;
    private readonly MirroredFile _file;
    private Task _writes = Task.CompletedTask;
    private int _changes;
    private int _saved;
    private int _written;
    private double _changedAt;

    public PreferenceStore() : this("preferences")
    {
    }

    protected PreferenceStore(string fileName)
    {
        _file = new MirroredFile(Path.Combine(GameHost.Current.Options.DataFolder, fileName));
        _values = _file.Read(Deserialize) ?? [];
        GameHost.Current.FrameBegan += SaveWhenDue;
    }

    public static PreferenceStore Current => GameHost.Current.Service<PreferenceStore>();

    /// <summary>Set when what was stored was damaged beyond repair: the store has started anew.</summary>
    public virtual bool IsLost => _file.IsLost;

    public bool Has(string key) => _values.ContainsKey(key);

    public int GetInt(string key, int missing = 0) => _values.GetValueOrDefault(key) switch
    {
        int i => i,
        float f => (int)f,
        _ => missing,
    };

    public float GetFloat(string key, float missing = 0) => _values.GetValueOrDefault(key) switch
    {
        int i => i,
        float f => f,
        _ => missing,
    };

    public string GetString(string key, string missing = "") => _values.GetValueOrDefault(key) as string ?? missing;

    public void SetInt(string key, int value) => Set(key, value);

    public void SetFloat(string key, float value) => Set(key, value);

    public void SetString(string key, string value) => Set(key, value);

    public void Remove(string key)
    {
        if (_values.Remove(key))
            NoteChange();
    }

    public void Clear()
    {
        _values.Clear();
        NoteChange();
    }

    /// <summary>Writes what has changed before it returns.</summary>
    public void Save()
    {
        _writes.Wait();
        if (_saved == _changes)
            return;
        _saved = _changes;
        Write(_values, _changes);
    }

    /// <summary>Writes what has changed, on another thread.</summary>
    public void SaveSoon()
    {
        _saved = _changes;
        var values = new Dictionary<string, object>(_values);
        var number = _changes;
        _writes = Task.Run(() => Write(values, number));
    }

    public void Dispose()
    {
        Save();
        GC.SuppressFinalize(this);
    }

    protected virtual byte[] Encode(byte[] plain) => plain;

    /// <summary>The plain bytes of a stored file; throws when they can't be had.</summary>
    protected virtual byte[] Decode(byte[] stored) => stored;

    protected virtual void OnWritten()
    {
    }

    private void Set(string key, object value)
    {
        if (_values.TryGetValue(key, out var known) && known.Equals(value))
            return;
        _values[key] = value;
        NoteChange();
    }

    private void NoteChange()
    {
        if (_saved == _changes++)
            _changedAt = Time.RealNow;
    }

    private void SaveWhenDue()
    {
        if (_saved != _changes && Time.RealNow - _changedAt >= SecondsToSave)
            SaveSoon();
    }

    private void Write(Dictionary<string, object> values, int number)
    {
        lock (_writing)
        {
            if (number < _written)
                return;
            _written = number;
            try
            {
                _file.Write(Encode(JsonSerializer.SerializeToUtf8Bytes(values, s_format)));
                OnWritten();
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                Log.Error($"can't write {_file.Path}: {e.Message}");
            }
        }
    }

    private Dictionary<string, object> Deserialize(byte[] stored) =>
        (JsonSerializer.Deserialize<Dictionary<string, JsonElement>>(Decode(stored)) ?? []).ToDictionary(v => v.Key,
            v => Parse(v.Value));

    private static object Parse(JsonElement value) =>
        value.ValueKind == JsonValueKind.String ? value.GetString()!
        : value.TryGetInt32(out var whole) ? whole
        : value.GetSingle();
}
