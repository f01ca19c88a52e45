/*
 * Keeps numbers and texts in a dictionary and mirrors it to a JSON file. The constructor reads the
 * file through Deserialize; the setters change the dictionary and count the changes. A frame event
 * compares the counts and hands a copy of the values to a background task, while Save writes on
 * the calling thread. Both end in Write, which drops outdated values under a lock. Subclasses
 * change the stored form through Encode and Decode.
 */
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Movra.Engine.Preferences;

/// <summary>
/// Stores numbers and texts by key on the player's machine. Changes are written to disk automatically after a few
/// seconds and when the program ends, or at once by <see cref="Save"/>.
/// </summary>
public class PreferenceStore : IDisposable
{
    /// <summary>
    /// Counted from the first unsaved change, so steady changes can't postpone the write forever.
    /// </summary>
    private const float SecondsToSave = 3;

    private static readonly JsonSerializerOptions s_jsonOptions = new()
    {
        NumberHandling = JsonNumberHandling.AllowNamedFloatingPointLiterals,
    };

    private readonly Lock _writeLock = new();
    private readonly Dictionary<string, object> _values;
    private readonly MirroredFile _file;
    private Task _lastWrite = Task.CompletedTask;
    /// <summary>
    /// Equals _savedChangeCount when no change is waiting for a save to start.
    /// </summary>
    private int _changeCount;
    private int _savedChangeCount;
    private int _writtenChangeCount;
    private double _changedAt;

    public PreferenceStore() : this("preferences")
    {
    }

    /// <summary>
    /// Reading can call Decode before a subclass's constructor body has run, so an override can
    /// rely only on field initializers.
    /// </summary>
    protected PreferenceStore(string fileName)
    {
        _file = new MirroredFile(Path.Combine(GameHost.Current.Options.DataFolder, fileName));
        _values = _file.Read(Deserialize) ?? [];
        GameHost.Current.FrameBegan += SaveWhenDue;
    }

    public static PreferenceStore Current => GameHost.Current.GetService<PreferenceStore>();

    /// <summary>Whether the stored values were damaged beyond repair, so that the store has started empty.</summary>
    public virtual bool HasLostData => _file.HasLostData;

    public bool Has(string key) => _values.ContainsKey(key);

    public int GetInt(string key, int defaultValue = 0) => _values.GetValueOrDefault(key) switch
    {
        int i => i,
        float f => (int)f,
        _ => defaultValue,
    };

    /// <summary>
    /// The int case is needed because 2f is written as 2, which Parse reads back as an int.
    /// </summary>
    public float GetFloat(string key, float defaultValue = 0) => _values.GetValueOrDefault(key) switch
    {
        int i => i,
        float f => f,
        _ => defaultValue,
    };

    public string GetString(string key, string defaultValue = "") =>
        _values.GetValueOrDefault(key) as string ?? defaultValue;

    public void SetInt(string key, int value) => Set(key, value);

    public void SetFloat(string key, float value) => Set(key, value);

    public void SetString(string key, string value) => Set(key, value);

    public void Remove(string key)
    {
        if (_values.Remove(key))
            MarkChanged();
    }

    public void Clear()
    {
        _values.Clear();
        MarkChanged();
    }

    /// <summary>Writes all changes to disk before it returns.</summary>
    public void Save()
    {
        // Comes before the comparison, because the counts are already equal while a background
        // write is still running.
        _lastWrite.Wait();
        if (_savedChangeCount == _changeCount)
            return;
        _savedChangeCount = _changeCount;
        Write(_values, _changeCount);
    }

    /// <summary>Writes all changes to disk on another thread.</summary>
    public void SaveInBackground()
    {
        _savedChangeCount = _changeCount;
        // The copy lets the game change _values while the other thread serializes.
        var values = new Dictionary<string, object>(_values);
        var changeCount = _changeCount;
        _lastWrite = Task.Run(() => Write(values, changeCount));
    }

    public void Dispose()
    {
        Save();
        GC.SuppressFinalize(this);
    }

    protected virtual byte[] Encode(byte[] plain) => plain;

    /// <summary>Returns the plain bytes of a stored file. Throws if they can't be decoded.</summary>
    protected virtual byte[] Decode(byte[] stored) => stored;

    /// <summary>
    /// Called under the write lock, possibly on a background thread, and only if the file was
    /// written without an exception.
    /// </summary>
    protected virtual void OnWritten()
    {
    }

    /// <summary>
    /// A value of another type counts as a change: the int 1 doesn't equal the float 1.
    /// </summary>
    private void Set(string key, object value)
    {
        if (_values.TryGetValue(key, out var oldValue) && oldValue.Equals(value))
            return;
        _values[key] = value;
        MarkChanged();
    }

    private void MarkChanged()
    {
        // Compares before it increments, so only the first change after a save sets the time. From
        // 5 and 5, a change records the time and makes 6; the next one leaves the time alone.
        if (_savedChangeCount == _changeCount++)
            _changedAt = Time.RealNow;
    }

    private void SaveWhenDue()
    {
        if (_savedChangeCount != _changeCount && Time.RealNow - _changedAt >= SecondsToSave)
            SaveInBackground();
    }

    private void Write(Dictionary<string, object> values, int changeCount)
    {
        lock (_writeLock)
        {
            // Tasks can take the lock out of order. If change count 8 was written first, the task
            // with 7 stops here.
            if (changeCount < _writtenChangeCount)
                return;
            _writtenChangeCount = changeCount;
            try
            {
                _file.Write(Encode(JsonSerializer.SerializeToUtf8Bytes(values, s_jsonOptions)));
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

    /// <summary>
    /// 12 becomes an int; 1.5 and 3000000000, which don't fit one, become floats. Kinds such as
    /// true make TryGetInt32 throw.
    /// </summary>
    private static object Parse(JsonElement value) =>
        value.ValueKind == JsonValueKind.String ? value.GetString()!
        : value.TryGetInt32(out var whole) ? whole
        : value.GetSingle();
}
