using System.Xml;
using System.Xml.Linq;

namespace Movra.Packer;

/// <summary>A mistake in the content, with its file and line.</summary>
public sealed class ContentException(string file, int line, string message) : Exception(message)
{
    public string File => file;

    public int Line => line;

    public static ContentException At(XObject node, string message)
    {
        var path = node.Document?.BaseUri is { Length: > 0 } uri ? new Uri(uri).LocalPath : "";
        // Follows generated elements back to the original elements that they are annotated with, because only those
        // have line numbers.
        for (var source = node; source != null; source = source.Annotation<XElement>() ?? source.Parent)
            if (((IXmlLineInfo)source).HasLineInfo())
                return new ContentException(path, ((IXmlLineInfo)source).LineNumber, message);
        return new ContentException(path, 0, message);
    }

    /// <summary>Returns the content mistakes in an exception, or none if the exception has any other cause.</summary>
    public static IReadOnlyCollection<ContentException> FindIn(Exception e) => e switch
    {
        ContentException exception => [exception],
        AggregateException aggregate when aggregate.Flatten()
            .InnerExceptions.All(static exception => exception is ContentException) =>
            [.. aggregate.Flatten().InnerExceptions.Cast<ContentException>()],
        _ => [],
    };

    /// <summary>Applies a function to each item, and throws all content mistakes together at the end.</summary>
    public static List<TResult> Collect<T, TResult>(IEnumerable<T> items, Func<T, TResult> convert)
    {
        var results = new List<TResult>();
        var exceptions = new List<ContentException>();
        foreach (var item in items)
        {
            try
            {
                results.Add(convert(item));
            }
            catch (ContentException exception)
            {
                exceptions.Add(exception);
            }
        }

        return exceptions.Count == 0 ? results : throw new AggregateException(exceptions);
    }

    /// <summary>Returns the mistake in the format of compiler errors, so that editors can jump to its line.</summary>
    public override string ToString() => $"{file}({Math.Max(line, 1)}): error CONTENT: {Message}";
}
