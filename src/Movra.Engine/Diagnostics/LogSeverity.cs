/*
 * Tells handlers of Log.Written what kind of entry they receive.
 */
namespace Movra.Engine;

public enum LogSeverity
{
    Info,
    Warning,
    Error,
    Exception,
}
