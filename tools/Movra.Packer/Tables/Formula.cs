using System.Globalization;
using System.Text.Json.Nodes;
using NCalc;
using NCalc.Exceptions;

namespace Movra.Packer.Tables;

/// <summary>
/// Evaluates the formulas of a table: the usual operators, <c>a ** b</c>, <c>c ? x : y</c>, <c>Round(x, digits) Floor
/// Ceiling Min Max Pow</c>, and <c>Nice(x)</c>, which rounds to a number that is easy to read (1,437 becomes 1,450).
/// </summary>
internal sealed class Formula(SourceJson source)
{
    private readonly Dictionary<string, Expression> _expressions = [];

    /// <summary>
    /// Returns the result as a JSON value, or null if the table should leave out the member with this formula.
    /// </summary>
    public JsonNode? Evaluate(string text, IReadOnlyDictionary<string, object> values)
    {
        if (!_expressions.TryGetValue(text, out var expression))
        {
            _expressions[text] = expression = new Expression(text, CultureInfo.InvariantCulture);
            expression.Functions["Nice"] = data => RoundNicely(Convert.ToDouble(data.Evaluate(0)));
        }

        try
        {
            expression.Parameters.Clear();
            expression.Parameters["null"] = double.NaN;
            foreach (var (name, value) in values)
                expression.Parameters[name] = value;
            return expression.Evaluate() switch
            {
                null => null,
                bool b => b,
                string s => s,
                var number => ToJson(Convert.ToDouble(number)),
            };
        }
        catch (Exception e) when (e is NCalcException or FormatException or InvalidCastException or ArgumentException)
        {
            throw source.CreateErrorNear("=" + text,
                $"the formula can't be evaluated: {e.InnerException?.Message ?? e.Message}");
        }
    }

    private static JsonNode? ToJson(double value)
    {
        if (double.IsNaN(value))
            return null;
        var rounded = Math.Round(value, 4);
        return rounded == Math.Floor(rounded) && Math.Abs(rounded) < 1e15
            ? JsonValue.Create((long)rounded)
            : JsonValue.Create(rounded);
    }

    private static double RoundNicely(double x)
    {
        if (x < 20)
            return Math.Round(x);
        var step = Math.Pow(10, Math.Floor(Math.Log10(x)) - 1) / 2;
        return Math.Round(x / Math.Max(step, 1)) * Math.Max(step, 1);
    }
}
