#include "net/NHTTPStream.h"

#include "core/NException.h"
#include "core/NFormat.h"
#include "core/NTranslate.h"
#include "streams/NFile.h"
#include "streams/NPartStream.h"
#include "streams/NStreamReader.h"

namespace {

NException ProtocolError(const NString& message) { return NException(NTranslate(message), 513); }

NString JoinParameters(const std::vector<NAttribute>& parameters, NString (*encode)(const NString& value)) {
    NString joined;
    for (const auto& [name, value] : parameters) {
        if (!joined.IsEmpty()) joined += u'&';
        joined += name + "=" + encode(value);
    }
    return joined;
}

/** The services take all other characters as they are. */
NString EncodeFormValue(const NString& value) {
    NString encoded = value;
    encoded.Replace(u'%', "%25");
    encoded.Replace(u'&', "%26");
    encoded.Replace(u'+', "%2B");
    return encoded;
}

}  // namespace

void NHTTPStream::ConnectGet(const NURL& page, const std::vector<NAttribute>& parameters) {
    page_ = page;
    isPost_ = false;
    query_ = JoinParameters(parameters, NURLEncode);
    body_.clear();
    Connect();
}

void NHTTPStream::ConnectPost(const NURL& page, const std::vector<NAttribute>& form) {
    page_ = page;
    isPost_ = true;
    query_.Clear();
    body_ = NToUTF8(JoinParameters(form, EncodeFormValue));
    Connect();
}

void NHTTPStream::Connect() { NTCPClient::Connect(page_.host, page_.port); }

bool NHTTPStream::Open(int redirections) {
    for (;; --redirections) {
        SendRequest();
        ReadReplyHeader();
        const bool isRedirected = redirections > 0 && status_ / 100 == 3;
        if (!isRedirected) return status_ / 100 == 2;
        Redirect(GetHeader("Location"));
    }
}

void NHTTPStream::SendRequest() {
    NString header = NString::Borrow(isPost_ ? "POST " : "GET ") + NURLEncodePath(page_.path);
    if (!query_.IsEmpty()) header += "?" + query_;
    header += " HTTP/1.0\r\n";
    if (isPost_)
        header += NFormatText("Content-Type: application/x-www-form-urlencoded\r\nContent-Length: {0}\r\n",
                              body_.size());
    header += NFormatText("Host: {0}:{1}\r\nConnection: Close\r\n", page_.host, page_.port);
    Write(NBytesOf(NToUTF8(header + "\r\n") + body_));
}

void NHTTPStream::ReadReplyHeader() {
    size_.reset();
    constexpr int mostBytes = 1 << 16;
    NPartStream header(*this, mostBytes);
    NStreamReader reader(header, NEncoding::GetCodec("utf-8"), 1);

    NString line;
    if (!reader.ReadLine(line)) throw ProtocolError("Invalid HTTP reply header.");
    const int blank = line.Find(u' ');
    if (blank < 0) throw ProtocolError("Invalid HTTP reply header line.");
    status_ = static_cast<int>(line.Mid(blank + 1, 3).ToInteger());
    reason_ = line.Mid(blank + 4);
    reason_.Trim();

    headers_.Clear();
    while (reader.ReadLine(line)) {
        if (line.IsEmpty()) return BeginBody();
        const int colon = line.Find(u':');
        if (colon < 0) throw ProtocolError("NHTTPStream invalid HTTP reply header line.");
        NString name = line.Mid(0, colon), value = line.Mid(colon + 1);
        name.Trim();
        value.Trim();
        headers_.Set(name, value);
    }
    throw ProtocolError("NHTTPStream reading HTTP reply header.");
}

void NHTTPStream::BeginBody() {
    const NString* const size = headers_.Find("Content-length");
    if (size) size_ = std::max<std::int64_t>(size->ToInteger(), 0);
    readSize_ = 0;
}

NWritableBytes NHTTPStream::Read(NWritableBytes buffer) {
    if (size_) buffer = buffer.first(std::min<std::int64_t>(buffer.size(), *size_ - readSize_));
    if (buffer.empty()) return buffer;
    const NWritableBytes piece = NTCPClient::Read(buffer);
    if (piece.empty() && size_) throw ProtocolError("The reply of the server has ended too early.");
    readSize_ += static_cast<std::int64_t>(piece.size());
    return piece;
}

void NHTTPStream::Redirect(const NString& location) {
    if (NHasScheme(location))
        page_ = NParseURL(location);
    else if (location.StartsWith("/"))
        page_.path = location;
    else
        page_.path = NFile::CombinePath(NFile::ExtractDirectory(page_.path), location);
    query_.Clear();
    Connect();
}

NString NHTTPStream::GetHeader(const NString& name) const {
    const NString* value = headers_.Find(name);
    if (!value) throw ProtocolError("Requested HTTP header not found.");
    return *value;
}
