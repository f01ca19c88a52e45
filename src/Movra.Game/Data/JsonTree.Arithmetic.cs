namespace Movra.Game;

// Adds and multiplies numeric members. Except for AddInt, results are stored as floats.
public partial class JsonTree
{
    public int AddInt(string path, int val)
    {
        CheckFrozen();
        var sum = unchecked(GetInt(path) + val);
        SetInt(path, sum);
        return sum;
    }

    /// <summary>
    /// Adds a number and returns the sum. With <paramref name="keepPositiveInt"/>, a negative sum is stored as 0 but
    /// still returned.
    /// </summary>
    public float AddFloat(string path, float val, bool keepPositiveInt = false)
    {
        CheckFrozen();
        var sum = GetFloat(path) + val;
        SetFloat(path, keepPositiveInt ? Math.Max(0, sum) : sum);
        return sum;
    }

    /// <summary>Adds each number of another tree to the member with the same key.</summary>
    public void AddNumberic(JsonTree other, bool keepPositiveInt = false)
    {
        CheckFrozen();
        foreach (var (key, value) in other)
        {
            if (value.IsNumber())
                AddFloat(key, other.GetFloat(key), keepPositiveInt);
        }
    }

    public void mulNumberic(JsonTree other)
    {
        CheckFrozen();
        foreach (var (key, value) in other)
        {
            if (value.IsNumber())
                SetFloat(key, GetFloat(key) * other.GetFloat(key));
        }
    }

    /// <summary>
    /// Increases the members whose keys are in the other tree by the fractions given there: 0.2 adds 20 percent.
    /// </summary>
    public void AddByPercent(JsonTree fractions, bool keepPositiveInt = false)
    {
        CheckFrozen();
        foreach (var (key, value) in fractions)
        {
            if (value.IsNumber())
                AddFloat(key, fractions.GetFloat(key) * GetFloat(key), keepPositiveInt);
        }
    }

    /// <summary>Increases all numeric members by the same fraction: 0.2 adds 20 percent.</summary>
    public void AddByPercent(float val, bool keepPositiveInt = false)
    {
        CheckFrozen();
        foreach (var key in GetKeys())
        {
            if (this[key].IsNumber())
                AddFloat(key, GetFloat(key) * val, keepPositiveInt);
        }
    }

    public void EachMulNumber(float val)
    {
        CheckFrozen();
        foreach (var key in GetKeys())
        {
            if (this[key].IsNumber())
                SetFloat(key, GetFloat(key) * val);
        }
    }
}
